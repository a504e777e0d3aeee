type Plain = Record<string, any>

export const trim = (text?: string | null) => (text ?? '').trim()

/** "Object", "Array", "String", "Null" ... */
export const getType = (value: unknown) => Object.prototype.toString.call(value).slice(8, -1)

/** The record inside a JSON text; empty when there is none. */
export function parseObj(text: string): Plain {
  try {
    const value = JSON.parse(text)
    return getType(value) === 'Object' ? value : {}
  } catch {
    return {}
  }
}

/** A copy of plain data: functions and missing values are dropped, dates become texts. */
export const clone = <Value>(value: Value): Value => (value === undefined ? value : JSON.parse(JSON.stringify(value)))

/** A role's level: 1 to 30. */
export const level = (value: unknown) => {
  const number = Number(value)
  return number >= 1 ? Math.min(number, 30) : 1
}

/** An estimate of the width of a text beside its icon, in rpx. */
export function getStrWidth(text = '') {
  let width = 81
  for (const character of text) {
    if (/[\u4e00-\u9fa5\uff01-\uff5e]/.test(character)) width += 54
    else if (/[a-z0-9 ]/i.test(character)) width += 27
  }
  return width
}

/** `max` counts UTF-16 code units; no emoji is cut in half. */
export function hideLongStr(text: string | null | undefined, max: number) {
  if (!text) return ''
  return text.length > max ? `${text.slice(0, max).replace(/[\ud800-\udbff]$/, '')}...` : text
}

/** The first characters of a text, as its readers count them, and "..." where there are more. */
export const shortened = (characters: string[], max: number) =>
  characters.length > max ? `${characters.slice(0, max).join('')}...` : characters.join('')
