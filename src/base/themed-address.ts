/** Adds the theme to the query; the address may be a mere path. */
export function appendThemeToUrl(address: string, theme: string) {
  try {
    const url = new URL(address)
    url.searchParams.set('theme', theme)
    return url.href
  } catch {
    const [, path = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(address)!
    return `${path}${path.includes('?') ? '&' : '?'}theme=${theme}${fragment}`
  }
}
