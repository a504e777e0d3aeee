import { CustomMessageType, ItemType } from '@/base/enums'
import { text, textUpTo } from '../arguments'
import type { Database } from '../database'
import { checkFriendship } from '../friends/friends'
import { checkNotShielded } from '../friends/shields'
import { Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { HELD, takeFromBag } from '../items/bag'
import type { ItemRow } from '../items/items'
import { notifyRoles } from '../messages/notices-between-roles'
import { keepFromPressing } from '../moderation/pace'
import { userRoleRow } from '../roles/user-roles'
import { count } from '../tasks/progress'
import type { World } from '../world'
import { ANSWER_WITHIN, isGone, membersOf, selectBonds, shownFace, type BondRow, type Member } from './bonds'
import { titlesOf } from './cards'
import { ask, asked, settle, type Asked, type RequestRow } from './requests'

const LONGEST_DECLARATION = 150
export const declarationIn = (value: unknown) => textUpTo(LONGEST_DECLARATION, value, '羁绊宣言')

type Place = Pick<Member, 'userRoleId' | 'positionType'>

/** Cards of that kind that wait for no answer. */
function freeCards(database: Database, userId: string, itemId: string) {
  const now = Date.now()
  const { held, offered } = database.one<{ held: number; offered: number }>(
    `select (select ifnull(sum(count), 0) from ${HELD} where itemId = ?3) as held,
       (select count(*) from bondRequests join userRoles on userRoles.id = userRoleId
        where userId = ?1 and itemId = ?3 and state = 'open' and bondRequests.createdAt > ?4) as offered`,
    ...[userId, now, itemId, now - ANSWER_WITHIN],
  )!
  if (!held) throw new Refusal('背包里没有这张羁绊卡')
  return held - offered
}

/** The bond that this card has sealed among just these roles, while anything is left of it. */
function knownBond(database: Database, itemId: string, roleIds: string[]) {
  const known = selectBonds(
    database,
    'where itemId = ?2 and bonds.id in (select bondId from bondMembers where userRoleId = ?1) order by releasedAt desc',
    ...[roleIds[0], itemId],
  ).filter(bond => !isGone(bond))
  const members = membersOf(
    database,
    known.map(({ id }) => id),
  )
  return known.find(({ id }) => {
    const bound = members.get(id)!
    return bound.length === roleIds.length && bound.every(({ userRoleId }) => roleIds.includes(userRoleId))
  })
}

const checkNew = (bond?: BondRow) => {
  if (bond && bond.releasedAt === null) throw new Refusal('你们已经结成这个羁绊了')
}

/** Offers of the same among just these roles that wait for answers, whoever has made them. */
const openOffers = (database: Database, itemId: string, roleIds: string[]) =>
  database
    .all<RequestRow>(
      `select * from bondRequests where asks = 'bind' and state = 'open' and itemId = ? and createdAt > ?
         and userRoleId in (select value from json_each(?))`,
      ...[itemId, Date.now() - ANSWER_WITHIN, JSON.stringify(roleIds)],
    )
    .filter(request => asked(database, request).every(({ userRoleId }) => roleIds.includes(userRoleId)))

/** Of which that role has heard: one that a lost network has kept back presses nobody. */
const offersTo = (database: Database, roleId: string, receiver: string) =>
  database.all<RequestRow>(
    `select bondRequests.* from bondRequests join bondAnswers on requestId = id
     join toldCards on thing = id || ' ' || bondAnswers.userRoleId
     where asks = 'bind' and bondRequests.userRoleId = ? and bondAnswers.userRoleId = ? order by createdAt desc limit 5`,
    ...[roleId, receiver],
  )

/** Refuses whom the acting role can't be bound to. */
export function checkPartner({ database, account, roleId }: Call, userRoleId: string) {
  const role = userRoleRow(database, userRoleId)
  if (!role || role.isHide) throw new Refusal('该角色已注销，无法绑定')
  if (role.userId === account.id) throw new Refusal('不能和自己的角色绑定羁绊')
  checkNotShielded(database, roleId, userRoleId, '绑定')
  checkFriendship(database, roleId, userRoleId)
}

/** Refuses what this card can't seal between just these roles. */
export function checkTie({ database, roleId }: Call, cardId: string, roleIds: string[]) {
  checkNew(knownBond(database, cardId, roleIds))
  if (openOffers(database, cardId, roleIds).some(({ userRoleId }) => userRoleId === roleId))
    throw new Refusal('对方还没有答复你上一次的申请')
}

/** A card of the account is offered; it stays in the bag until all have agreed. Answers the request's id. */
export function offerBond(call: Call, cardId: unknown, words: unknown, members: Place[]) {
  const { database, account, roleId } = call
  const card = database.one<ItemRow>(
    'select * from items where id = ? and type = ?',
    ...[text(cardId), ItemType.RELATIONSHIP_CARD],
  )
  if (!card) throw new Refusal('这张羁绊卡不存在')
  const roleIds = members.map(({ userRoleId }) => userRoleId)
  const isEachPlaceHeld = titlesOf(card).every(
    (_, index) => members.filter(({ positionType }) => positionType === index + 1).length === 1,
  )
  if (members.length !== titlesOf(card).length || !isEachPlaceHeld || new Set(roleIds).size < roleIds.length)
    throw new Refusal('请完整选择好友至卡面头衔位置')
  for (const id of roleIds) {
    if (id === roleId) continue
    checkPartner(call, id)
    keepFromPressing(offersTo(database, roleId, id))
  }
  checkTie(call, card.id, roleIds)
  if (freeCards(database, account.id, card.id) < 1) throw new Refusal('这张羁绊卡正在等待对方答复')
  return ask(database, { asks: 'bind', userRoleId: roleId, itemId: card.id, words: declarationIn(words) }, members)
}

export const note = (database: Database, bondId: string, event: string, userRoleId: string, stars = 0) =>
  database.insert('bondEvents', { bondId, event, userRoleId, stars, createdAt: Date.now() })

/** All have agreed: the card is used up, and the bond begins, or goes on where it was released. */
export function sealBond(call: Call, request: RequestRow, roles: Asked[]) {
  const { database } = call
  const { userRoleId, itemId, words: declaration } = request
  const roleIds = roles.map(role => role.userRoleId)
  const known = knownBond(database, itemId!, roleIds)
  checkNew(known)
  const owner = userRoleRow(database, userRoleId)!
  if (!takeFromBag(database, owner.userId, itemId!, 1, '结成羁绊')) throw new Refusal('对方的羁绊卡已经用掉了')

  const bondId = known?.id ?? recordId()
  if (known) {
    database.run(
      'update bonds set releasedAt = null, userRoleId = ?, declaration = ? where id = ?',
      ...[userRoleId, declaration, bondId],
    )
    database.run('delete from bondMembers where bondId = ?', bondId)
  } else {
    const { bondValue } = database.one<{ bondValue: number }>('select bondValue from items where id = ?', itemId)!
    const bond = { id: bondId, itemId, userRoleId, declaration, bondValue, stars: 0 }
    database.insert('bonds', { ...bond, createdAt: Date.now() })
  }
  for (const role of roles) {
    database.insert('bondMembers', { bondId, userRoleId: role.userRoleId, position: role.positionType })
    count(call, role.userRoleId, 'bond')
  }
  note(database, bondId, 'formed', userRoleId)
  request.bondId = bondId
  // The other one may have offered the same: that card is free again.
  for (const offer of openOffers(database, itemId!, roleIds)) if (offer.id !== request.id) settle(call, offer, 'ended')

  for (const { userRoleId: from } of roles) {
    if (from === userRoleId) continue
    if (!known) {
      tellPair(call, from, userRoleId, Situation.BOUND)
      continue
    }
    const cardItem = { bondCardImage: shownFace(known), bondCardName: known.name }
    notifyRoles(call, { from, to: userRoleId, kind: CustomMessageType.RELATIONSHIP_CARD_RESTORE, extra: { cardItem } })
  }
}

/** What a line between two roles tells of their bond. */
export const Situation = {
  BOUND: 2,
  NOT_BOUND: 3,
  BINDING_EXPIRED: 4,
  RELEASED: 6,
  NOT_RELEASED: 7,
  RELEASE_EXPIRED: 8,
  FORCED: 9,
} as const

export const tellPair = (
  call: Pick<Call, 'database' | 'messaging'>,
  from: string,
  to: string,
  situationType: (typeof Situation)[keyof typeof Situation],
) => notifyRoles(call, { from, to, kind: CustomMessageType.RELATIONSHIP_CARD_STATE_CHANGE, extra: { situationType } })

/** Nobody has answered these in time, and who asked hears of it. What ended long ago, in an older world, is told by its card alone. */
export function endUnanswered(world: Pick<World, 'database' | 'messaging'>) {
  const { database } = world
  const overdue = database.all<RequestRow>(
    "select * from bondRequests where state = 'open' and createdAt <= ?",
    Date.now() - ANSWER_WITHIN,
  )
  for (const request of overdue) {
    database.transaction(() => {
      settle(world, request, 'expired')
      if (request.createdAt < Date.now() - 2 * ANSWER_WITHIN) return
      const { asks, userRoleId: applicant } = request
      for (const { userRoleId: silent, agrees } of asked(database, request)) {
        if (agrees !== null) continue
        if (asks === 'bind') tellPair(world, silent, applicant, Situation.BINDING_EXPIRED)
        else tellPair(world, applicant, silent, Situation.RELEASE_EXPIRED)
      }
    })
  }
}
