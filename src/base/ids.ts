/** Ids arrive as numbers or as texts: they are compared as texts. Two missing ids are not the same. */
export const sameId = (a: unknown, b: unknown) => a != null && b != null && String(a) === String(b)

export const cmpIds = (a: unknown[], b: unknown[]) =>
  a.length === b.length && a.every(id => b.some(it => sameId(id, it)))

/** The id of the one-to-one conversation of two roles, the same from both sides. */
export const genR2RSid = (roleIds: readonly unknown[]) => `R2R-${roleIds.map(String).sort().join('-')}`

/**
 * Of the message with which a role greets whoever has made a declaration: there is one, whatever it is sent from. Anybody
 * can tell it ahead, so the messaging service takes it from that role alone.
 */
export const greetingId = (declarationId: string, roleId: string) => `greeting-${declarationId}-${roleId}`
export const greeterOf = (messageId: string) => /^greeting-.*-(.*)$/.exec(messageId)?.[1]
