import { BondReleaseType, type CustomMessageType as Kind } from '@/base/enums'
import { text } from '../../arguments'
import { bondRecords, membersOf, selectBonds, twoSides } from '../../bonds/bonds'
import { asked, cardFor, requestRow, stateOf, toldBy, type RequestRow } from '../../bonds/requests'
import type { Database } from '../../database'
import { itemRecord, type ItemRow } from '../../items/items'
import type { Sending } from '../../messaging/back-end'
import type { Card } from '../card'

/** A request that the role has made, for another one whom it concerns. */
function requestToTell(
  database: Database,
  asks: RequestRow['asks'],
  id: unknown,
  { role, receiver }: Pick<Sending, 'role' | 'receiver'>,
) {
  const request = requestRow(database, id)
  if (request?.asks !== asks || request.userRoleId !== role || stateOf(request) === 'ended') return undefined
  const roles = asked(database, request)
  return receiver !== role && roles.some(({ userRoleId }) => userRoleId === receiver) ? { request, roles } : undefined
}

const requestState = ({ bondApplyId }: { bondApplyId?: unknown }, database: Database) => {
  const request = requestRow(database, bondApplyId)
  // Who ends a bond alone asks for nothing.
  return request && !request.isForced ? toldBy(request) : {}
}

export const bondOffer: Card<typeof Kind.RELATIONSHIP_CARD_APPLY> = {
  between: 'friends',
  tell({ bondApplyId }, sending, database) {
    const { request, roles } = requestToTell(database, 'bind', bondApplyId, sending) ?? {}
    if (!request) return undefined
    const item = database.one<ItemRow>('select * from items where id = ?', request.itemId)!
    const [one, other] = twoSides(roles!, request.userRoleId)
    const members = roles!.map(({ agrees: _agrees, ...member }) => member)
    return {
      cardItem: {
        ...itemRecord(item),
        userId: one!.userId,
        userRoleId: one!.userRoleId,
        pid: one!.pid,
        roleName: one!.roleName,
        roleHeadIcon: one!.roleHeadIcon,
        ...(members.length === 2 && {
          receiveUserId: other!.userId,
          receiveUserRoleId: other!.userRoleId,
          receivePid: other!.pid,
          receiveRoleName: other!.roleName,
          receiveRoleHeadIcon: other!.roleHeadIcon,
        }),
      },
      positionType: one!.positionType,
      members: members.length > 2 ? members : [],
      declaration: request.words,
    }
  },
  once: ({ bondApplyId }, receiver) => [cardFor(bondApplyId, receiver)],
  state: requestState,
}

/** A bond as these messages show it. */
function pictureOf(database: Database, bondId: string | null) {
  const [bond] = selectBonds(database, 'where bonds.id = ?', bondId)
  if (!bond) return undefined
  const { bondRelationId, bondCardName, bondCardImage, drillLevel } = bondRecords(database, [bond])[0]!
  return { bondRelationId, bondCardName, bondCardImage, drillLevel }
}

/** Its members may be friends no longer. */
export const bondRelease: Card<typeof Kind.RELATIONSHIP_CARD_CANCEL> = {
  between: 'anybody',
  tell({ bondApplyId }, sending, database) {
    const told = requestToTell(database, 'release', bondApplyId, sending)
    if (!told) return undefined
    const { bondId, isForced } = told.request
    const rescissionType = isForced ? BondReleaseType.FORCED : BondReleaseType.TOGETHER
    return { cardItem: pictureOf(database, bondId), rescissionType }
  },
  once: ({ bondApplyId }, receiver) => [cardFor(bondApplyId, receiver)],
  state: requestState,
}

/** Told by who has lifted the bond to its star. */
export const bondStar: Card<typeof Kind.RELATIONSHIP_CARD_UPGRADE> = {
  between: 'anybody',
  tell({ bondRelationId }, { role, receiver }, database) {
    const id = text(bondRelationId)
    const lifted = database.one<{ stars: number }>(
      "select max(stars) as stars from bondEvents where bondId = ? and event = 'star' and userRoleId = ?",
      ...[id, role],
    )
    const isMember = membersOf(database, [id])
      .get(id)!
      .some(({ userRoleId }) => userRoleId === receiver)
    if (!lifted?.stars || !isMember || receiver === role) return undefined
    return { cardItem: { ...pictureOf(database, id), drillLevel: lifted.stars } }
  },
  once: ({ bondRelationId, cardItem }, receiver) => [bondRelationId, cardItem?.drillLevel, receiver],
  state: null,
}
