/** The address with the theme in its query, also where it is no complete one. */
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
