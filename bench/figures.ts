export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]!

/** One plain line; the unit may name the limit: "ms (at most 50)". */
export const report = (name: string, value: number, unit = 'ms') =>
  console.log(`${name}: ${Number(value.toFixed(value < 10 ? 2 : 0))} ${unit}`)
