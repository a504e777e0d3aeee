/** Cuts a text around a keyword, whatever its letter case: every second piece is a hit. */
export function splitByKeyword(text: string, keyword: string) {
  if (!keyword) return [text]
  const literally = keyword.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')
  return text.split(new RegExp(`(${literally})`, 'gi'))
}
