import type { Database } from '../database'
import type { World } from '../world'

/** Notes the message that tells of something; false when another one has. */
export function tellOnce(database: Database, thing: string, userId: string, messageId: string) {
  database.run('insert into toldCards values (?, ?, ?) on conflict do nothing', thing, userId, messageId)
  return Boolean(
    database.one(
      'select 1 from toldCards where thing = ? and userId = ? and messageId = ?',
      ...[thing, userId, messageId],
    ),
  )
}

/** A message has come again as another one. */
export const retell = (database: Database, userId: string, messageId: string, nextId: string) =>
  database.run('update toldCards set messageId = ? where userId = ? and messageId = ?', ...[nextId, userId, messageId])

/** Tells on the card of something what has become of it, if there is one. */
export function changeCard(
  { database, messaging }: Pick<World, 'database' | 'messaging'>,
  thing: string,
  states: object,
) {
  const told = database.one<{ userId: string; messageId: string }>('select * from toldCards where thing = ?', thing)
  if (told) messaging.changeCard(told.userId, told.messageId, states)
}
