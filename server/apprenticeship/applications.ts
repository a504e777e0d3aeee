import { DAY } from '@/base/durations'
import { CustomMessageType, FriendAddSource, FriendApplyStatus } from '@/base/enums'
import type { ApprenticeStateExtra } from '@/messages/kinds/apprenticeship'
import type { ApplicationFlags } from '@/messages/kinds/bonds'
import type { Database } from '../database'
import { areFriends, makeFriends } from '../friends/friends'
import type { Call } from '../handler'
import { recordId } from '../ids'
import { HELD } from '../items/bag'
import { notifyRoles } from '../messages/notices-between-roles'
import { changeCard } from '../messages/told-cards'
import { userRoleRow } from '../roles/user-roles'
import { countDisciples, seatsOf } from './rules'

export const Status = { OPEN: 1, ACCEPTED: 2, REFUSED: 3, EXPIRED: 4, VOID: 5 } as const

const OPEN_FOR = 3 * DAY

export interface Application {
  id: string
  masterId: string
  discipleId: string
  itemId: string
  declaration: string
  status: number
  createdAt: number
}

/** One that nobody has answered in time is no longer open, though its row says so. */
export const statusOf = ({ status, createdAt }: Application) =>
  status === Status.OPEN && createdAt + OPEN_FOR <= Date.now() ? Status.EXPIRED : status

const openApplications = (database: Database, condition: string, ...ids: string[]) =>
  database.all<Application>(
    `select * from apprenticeApplications where status = ${Status.OPEN} and createdAt > ? and ${condition}`,
    Date.now() - OPEN_FOR,
    ...ids,
  )

/** Whoever waits for an answer asks no second time. */
export const notAskedYet = (database: Database, masterId: string, discipleId: string) => ({
  name: '没有等待答复的拜师申请',
  refusal: '你已经向TA发出过申请，请等待对方处理',
  satisfied: !openApplications(database, 'masterId = ? and discipleId = ?', masterId, discipleId).length,
})

const told: Record<number, ApplicationFlags> = {
  [Status.ACCEPTED]: { isAccepted: true },
  [Status.REFUSED]: { isRefused: true },
  [Status.EXPIRED]: { isExpired: true },
  [Status.VOID]: { isEnded: true },
}
/** What its card tells of it. */
export const toldBy = (application: Application) => told[statusOf(application)]

type Told = Pick<Call, 'database' | 'messaging'>

/** It is over, and its card tells so. */
export function settle(call: Told, { id }: Application, status: number) {
  call.database.run('update apprenticeApplications set status = ? where id = ?', status, id)
  changeCard(call, id, told[status]!)
}

/** The states of an apprenticeship that its two roles read in their chat. */
export const Situation = { ACCEPTED: 2, REFUSED: 3, EXPIRED: 4, ENDED: 5, VOID: 6 } as const

/** `from` has decided it. */
export function tellSituation(
  call: Told,
  from: string,
  { masterId, discipleId }: Pick<Application, 'masterId' | 'discipleId'>,
  situation: Pick<ApprenticeStateExtra, 'situationType' | 'subSituationType'>,
) {
  notifyRoles(call, {
    from,
    to: from === masterId ? discipleId : masterId,
    kind: CustomMessageType.APPRENTICE_CARD_STATE_CHANGE,
    text: '师徒关系有了新变化',
    extra: {
      ...situation,
      discipleUserId: userRoleRow(call.database, discipleId)!.userId,
      discipleUserRoleId: discipleId,
      masterUserRoleId: masterId,
    },
  })
}

/** No master has answered these in time, and both hear of it. What ended long ago, in an older world, is told by its card alone. */
export function endUnanswered(world: Told) {
  const { database } = world
  const overdue = database.all<Application>(
    `select * from apprenticeApplications where status = ${Status.OPEN} and createdAt <= ?`,
    Date.now() - OPEN_FOR,
  )
  for (const application of overdue) {
    database.transaction(() => {
      settle(world, application, Status.EXPIRED)
      const { masterId, createdAt } = application
      if (createdAt < Date.now() - OPEN_FOR - DAY) return
      tellSituation(world, masterId, application, { situationType: Situation.EXPIRED })
    })
  }
}

const NO_SEAT = 1
const HAS_MASTER = 2

/** The gift that was to come along has run out, or was given to somebody else. */
export const NO_GIFT = 11

/** It can't come true any more, and both sides hear why. */
export function endInVain(call: Call, application: Application, reason?: number) {
  settle(call, application, Status.VOID)
  const situation = { situationType: Situation.VOID, subSituationType: reason }
  tellSituation(call, application.masterId, application, situation)
}

/** An apprenticeship has begun: what can no longer come true is over. */
export function endOthers(call: Call, { masterId, discipleId }: Application) {
  const { database } = call
  const isFull = countDisciples(database, masterId) >= seatsOf(userRoleRow(database, masterId)!)
  const hopeless = [
    ...openApplications(database, 'discipleId = ?', discipleId).map(other => ({ other, reason: HAS_MASTER })),
    ...(isFull ? openApplications(database, 'masterId = ?', masterId) : []).map(other => ({ other, reason: NO_SEAT })),
  ]
  for (const { other, reason } of hopeless) endInVain(call, other, reason)
}

/** Master and disciple are friends from the first day on. */
export function befriend(call: Call, { masterId, discipleId, declaration }: Application) {
  const { database } = call
  if (areFriends(database, masterId, discipleId)) return
  const [id, now] = [recordId(), Date.now()]
  database.insert('friendRequests', {
    id,
    userRoleIdFrom: discipleId,
    userRoleIdTo: masterId,
    addWording: declaration,
    addSource: FriendAddSource.MANUAL_SEARCH,
    status: FriendApplyStatus.ACCEPTED,
    isRead: 1,
    createdAt: now,
    updatedAt: now,
  })
  makeFriends(database, id, discipleId, masterId)
  notifyRoles(call, {
    from: masterId,
    to: discipleId,
    kind: CustomMessageType.C2C_NOTICE,
    text: '我们是师徒，也是好友了，现在可以开始对戏了',
  })
}

/** How many such gifts the account has that no open application promises to somebody. */
export function unpromised(database: Database, userId: string, itemId: string) {
  const held = database.one<{ count: number }>(
    `select count from ${HELD} where itemId = ?`,
    ...[userId, Date.now(), itemId],
  )
  const isOwn = 'itemId = ? and discipleId in (select id from userRoles where userId = ?)'
  return (held?.count ?? 0) - openApplications(database, isOwn, itemId, userId).length
}
