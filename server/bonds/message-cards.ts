/*
 * Builds what messages about bonds show, from the stored requests, bonds and events. For a
 * request, requestToTell has to come first: it checks the sender and the receiver, and its result
 * feeds offerCard or releaseCard. starCard works without a request and does its own checks. Where
 * a check fails, the answer is undefined instead of a card.
 */
import { text } from '../arguments'
import type { Database } from '../database'
import { itemRecord, type ItemRow } from '../items/items'
import type { Sending } from '../messaging/back-end'
import { bondRecords, membersOf, selectBonds, twoSides } from './bonds'
import { asked, requestRow, stateOf, toldBy, type RequestRow } from './requests'

// What stands on the messages that tell of bonds.

/** A request that the role has made, for one whom it concerns; one message tells each of them. */
export function requestToTell(
  database: Database,
  asks: RequestRow['asks'],
  id: unknown,
  { ID, role, receiver, inGroup }: Sending,
) {
  const request = requestRow(database, id)
  // Of the states only 'ended' is turned away. A request that was accepted, refused or has expired
  // goes on, and toldBy adds that outcome to its card.
  if (inGroup || request?.asks !== asks || request.userRoleId !== role || stateOf(request) === 'ended') return undefined
  const roles = asked(database, request)
  const answer = roles.find(({ userRoleId }) => userRoleId === receiver)
  if (!answer || (answer.messageId !== null && answer.messageId !== ID)) return undefined
  database.run(
    'update bondAnswers set messageId = ? where requestId = ? and userRoleId = ?',
    ...[ID, request.id, receiver],
  )
  return { request, roles, receiver }
}
type Told = NonNullable<ReturnType<typeof requestToTell>>

export function offerCard(database: Database, { request, roles }: Told) {
  const item = database.one<ItemRow>('select * from items where id = ?', request.itemId)!
  // The first side fills the plain fields and the second the `receive` ones, which are sent for
  // two roles only. With more than two, `members` carries everybody instead.
  const [one, other] = twoSides(roles, request.userRoleId)
  const members = roles.map(({ agrees: _agrees, messageId: _messageId, ...member }) => member)
  return {
    cardItem: {
      ...itemRecord(item),
      ...{ userId: one!.userId, userRoleId: one!.userRoleId, pid: one!.pid },
      ...{ roleName: one!.roleName, roleHeadIcon: one!.roleHeadIcon },
      ...(roles.length === 2 && {
        ...{ receiveUserId: other!.userId, receiveUserRoleId: other!.userRoleId, receivePid: other!.pid },
        ...{ receiveRoleName: other!.roleName, receiveRoleHeadIcon: other!.roleHeadIcon },
      }),
    },
    positionType: one!.positionType,
    members: roles.length > 2 ? members : [],
    declaration: request.words,
    ...toldBy(request),
  }
}

/** A bond as these messages show it. */
function pictureOf(database: Database, bondId: string | null) {
  const [bond] = selectBonds(database, 'where bonds.id = ?', bondId)
  if (!bond) return undefined
  const { bondRelationId, bondCardName, bondCardImage, drillLevel } = bondRecords(database, [bond])[0]!
  return { bondRelationId, bondCardName, bondCardImage, drillLevel }
}

/**
 * A forced release is stored as accepted from the start although nobody was asked, so its outcome
 * is left out.
 */
export const releaseCard = (database: Database, { request }: Told) => ({
  cardItem: pictureOf(database, request.bondId),
  rescissionType: request.isForced ? 2 : 1,
  ...(!request.isForced && toldBy(request)),
})

/** Told by who has lifted the bond to its star. */
export function starCard(database: Database, bondId: unknown, role: string, receiver: string) {
  const id = text(bondId)
  // Only stars lifted by the sending role count. If it lifted the second and the fourth, this
  // gives 4, and that number replaces the bond's present stars in the card below.
  const lifted = database.one<{ stars: number }>(
    "select max(stars) as stars from bondEvents where bondId = ? and event = 'star' and userRoleId = ?",
    ...[id, role],
  )
  const isMember = membersOf(database, [id])
    .get(id)!
    .some(({ userRoleId }) => userRoleId === receiver)
  // `max` over no events gives a row with null, so a role that has lifted nothing ends here.
  if (!lifted?.stars || !isMember || receiver === role) return undefined
  return { cardItem: { ...pictureOf(database, id), drillLevel: lifted.stars } }
}
