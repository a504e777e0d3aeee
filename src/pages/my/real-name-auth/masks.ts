/** The first character, and a star for each of the others. */
export const maskedName = (name = '') => [...name].map((character, index) => (index ? '*' : character)).join('')

/** The ends of a whole number; a shorter one is no identity card's. */
export const maskedNumber = (number = '') =>
  number.length < 8 ? number : number.slice(0, 4) + '*'.repeat(10) + number.slice(-4)
