/*
 * Moves a shared story along by mutual consent: one player proposes to start it, go on to the next
 * act or end it, and the other accepts or refuses. The open proposal lives in three columns of the
 * theater's row, so a theater holds one at a time. Proposing and accepting both check through
 * actAfter that the step fits where the story stands by then. A sweep closes what stays
 * unanswered. Each change shares a transaction with the notice to the other player.
 */
import { MINUTE } from '@/base/durations'
import { ActStatus, CustomMessageType, FromRoleType, messageTypes } from '@/base/enums'
import { proposalEvent, SceneEvent, type Proposal } from '@/messages/kinds/scenes'
import type { Database } from '../database'
import { areFriends } from '../friends/friends'
import { checkNotShielded } from '../friends/shields'
import { Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { notifyRoles } from '../messages/notices-between-roles'
import type { World } from '../world'
import { actsOf, storyFor, type Theater, type TheaterArgs } from './theaters'

/** In ms: longer than the question stands on the other's screen, so that who is elsewhere can come back to it. */
const ANSWERED_WITHIN = MINUTE

export function tell(world: Pick<World, 'database' | 'messaging'>, from: string, to: string, situationType: number) {
  notifyRoles(world, { from, to, kind: CustomMessageType.IMMERSION_MODE_NOTIFICATION, extra: { situationType } })
}

/**
 * Throws instead of returning a verdict. propose and accept go through it but refuse does not, so
 * a proposal can still be turned down once the friendship is over.
 */
export function checkFriends(database: Database, roleId: string, peer: string) {
  if (!areFriends(database, roleId, peer)) throw new Refusal('你们还不是好友')
  checkNotShielded(database, roleId, peer, '互动')
}

/** The act that a proposal leads to, none after the last. Refuses what the story has not come to. */
function actAfter(database: Database, theater: Theater, proposal: Proposal) {
  const acts = actsOf(database, theater)
  if (!acts.length) throw new Refusal('没有配置剧幕无法开启沉浸对戏噢~')
  // Before the start every act is waiting, so this is the first. With three acts and the second
  // playing, it is the third and 'nextAct' is due; with the third playing, there is none and 'end'
  // is due.
  const next = acts.find(({ status }) => status === ActStatus.WAITING)
  const due: Proposal = !theater.actId ? 'start' : next ? 'nextAct' : 'end'
  if (proposal !== due) throw new Refusal('故事已有新的进展，请重试')
  return next
}

/**
 * The three are emptied together: a null proposal lets propose in again, and a null proposedAt
 * never matches the time limit in endUnanswered.
 */
const withdraw = (database: Database, { id }: Pick<Theater, 'id'>) =>
  database.run('update theaters set proposal = null, proposedBy = null, proposedAt = null where id = ?', id)

export const propose = (proposal: Proposal) => (args: TheaterArgs, call: Call) => {
  const { database, roleId } = call
  const theater = storyFor(call, args)
  checkFriends(database, roleId, theater.peer)
  if (!theater.isInside) throw new Refusal('请先进入沉浸模式')
  if (theater.proposal) {
    throw new Refusal(theater.proposedBy === roleId ? '已经发起过了，请等待对方确认或拒绝' : '对方已经发起，请先回应')
  }
  // Called for its refusals alone; accept looks the act up again.
  actAfter(database, theater, proposal)
  database.transaction(() => {
    database.run(
      'update theaters set proposal = ?, proposedBy = ?, proposedAt = ? where id = ?',
      ...[proposal, roleId, Date.now(), theater.id],
    )
    tell(call, roleId, theater.peer, proposalEvent(SceneEvent.PROPOSED, proposal))
  })
}

const asked = (call: Call, args: TheaterArgs, proposal: Proposal) => {
  const theater = storyFor(call, args)
  // Nobody can answer their own proposal. The first answer empties the columns, so a second tap is
  // refused.
  if (theater.proposal !== proposal || theater.proposedBy !== theater.peer) throw new Refusal('该请求已失效')
  return theater
}

export const refuse = (proposal: Proposal) => (args: TheaterArgs, call: Call) => {
  const theater = asked(call, args, proposal)
  call.database.transaction(() => {
    withdraw(call.database, theater)
    tell(call, call.roleId, theater.peer, proposalEvent(SceneEvent.REFUSED, proposal))
  })
}

/** The act stands in the conversation in the name of who proposed it, also when that phone is off by now. */
function announce(call: Call, { peer }: Theater, { orderIndex, title, content }: ReturnType<typeof actsOf>[number]) {
  notifyRoles(call, {
    from: peer,
    to: call.roleId,
    kind: CustomMessageType.IMMERSION_PLOT_CONTENT,
    type: messageTypes.MSG_CUSTOM,
    payload: { data: 'immersion_act', description: '[剧幕消息]', extension: '' },
    fields: { fromRoleType: FromRoleType.SKIN_ON },
    extra: { orderNum: orderIndex, actTitle: title, actContent: content },
  })
}

export const accept = (proposal: Proposal) => (args: TheaterArgs, call: Call) => {
  const { database, roleId } = call
  const theater = asked(call, args, proposal)
  checkFriends(database, roleId, theater.peer)
  const act = actAfter(database, theater, proposal)
  database.transaction(() => {
    withdraw(database, theater)
    database.run('update theaters set actId = ? where id = ?', act?.id, theater.id)
    // No act left means the end. The new storyId makes storyFor refuse calls that still name the
    // old story, and without acts nothing passes actAfter until some are arranged again.
    if (!act) {
      database.run('delete from acts where theaterId = ?', theater.id)
      database.run('update theaters set storyId = ?, editor = null where id = ?', recordId(), theater.id)
    }
    tell(call, roleId, theater.peer, proposalEvent(SceneEvent.ACCEPTED, proposal))
    if (act) announce(call, theater, act)
  })
}

/** Ends what has waited for too long, and tells who proposed it. */
export function endUnanswered(world: Pick<World, 'database' | 'messaging'>) {
  const { database } = world
  // The join picks the player who did not propose, so `peer` is the one who owed the answer and
  // the notice goes out in that name.
  const open = database.all<{ id: string; proposal: Proposal; proposedBy: string; peer: string }>(
    `select id, proposal, proposedBy, userRoleId as peer
     from theaters join players on theaterId = id and userRoleId <> proposedBy where proposedAt <= ?`,
    Date.now() - ANSWERED_WITHIN,
  )
  for (const theater of open) {
    database.transaction(() => {
      withdraw(database, theater)
      tell(world, theater.peer, theater.proposedBy, proposalEvent(SceneEvent.UNANSWERED, theater.proposal))
    })
  }
}
