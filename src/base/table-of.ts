/**
 * A table without inherited members, for names that come from outside. A plain record also has a "constructor" and the
 * like: a message with such a name would break the app that looks it up.
 */
export const tableOf = <Table extends object>(entries: Table): Table => Object.assign(Object.create(null), entries)
