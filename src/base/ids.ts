/** Ids arrive as numbers or as texts: they are compared as texts. Two missing ids are not the same. */
export const sameId = (a: unknown, b: unknown) => a != null && b != null && String(a) === String(b)

export const cmpIds = (a: unknown[], b: unknown[]) =>
  a.length === b.length && a.every(id => b.some(it => sameId(id, it)))

/** The id of the one-to-one conversation of two roles, the same from both sides. */
export const genR2RSid = (roleIds: readonly unknown[]) => `R2R-${roleIds.map(String).sort().join('-')}`
