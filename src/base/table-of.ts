/**
 * A table that is asked by names from outside. A plain record also answers to "constructor", "__proto__" and the like,
 * with members that it has inherited: who writes such a name into a message would break whoever reads it.
 */
export const tableOf = <Table extends object>(entries: Table): Table => Object.assign(Object.create(null), entries)
