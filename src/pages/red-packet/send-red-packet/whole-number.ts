/** What is left of a typed text: a whole number up to `most`, or nothing. */
export function wholeNumber(typed: string | number, most = Infinity) {
  const digits = String(typed).replace(/\D/g, '')
  return digits && String(Math.min(Number(digits), most))
}

/** Once the user has left the field: no less than it takes. Nothing stays nothing. */
export const atLeast = (least: number, text: string) => text && String(Math.max(Number(text), least))
