import type { ApplicationFlags } from '@/messages/kinds/bonds'
import { text } from '../arguments'
import type { Database } from '../database'
import { Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { changeCard } from '../messages/told-cards'
import type { World } from '../world'
import { ANSWER_WITHIN, type Member } from './bonds'

// To be bound, and to release a bond, is asked in the same way: all whom it concerns have to agree, one refusal ends it,
// and so does a day without an answer.

type Asks = 'bind' | 'release'
type State = 'open' | 'accepted' | 'refused' | 'expired' | 'ended'

export interface RequestRow {
  id: string
  asks: Asks
  /** Who has asked. */
  userRoleId: string
  itemId: string | null
  bondId: string | null
  words: string
  isForced: 0 | 1
  /** As it was written: `stateOf` knows what time has made of it. */
  state: State
  createdAt: number
}

/** Whom a request concerns, who has asked included. */
export interface Asked extends Member {
  agrees: 0 | 1 | null
}

/** By these numbers the app knows what has become of a request. */
const numbers: Record<Asks, Record<State, number>> = {
  bind: { open: 1, accepted: 2, refused: 3, expired: 4, ended: 9 },
  release: { open: 5, accepted: 6, refused: 7, expired: 8, ended: 9 },
}

/** What its card tells, and why nobody answers it any more. */
const outcomes: Record<Exclude<State, 'open'>, { told: ApplicationFlags; over: string }> = {
  accepted: { told: { isAccepted: true }, over: '该申请已通过' },
  refused: { told: { isRefused: true }, over: '该申请已被拒绝' },
  expired: { told: { isExpired: true }, over: '该申请已超时失效' },
  ended: { told: { isEnded: true }, over: '该申请已失效' },
}

export const stateOf = ({ state, createdAt }: RequestRow): State =>
  state === 'open' && createdAt <= Date.now() - ANSWER_WITHIN ? 'expired' : state

export const statusOf = (request: RequestRow) => numbers[request.asks][stateOf(request)]

export function toldBy(request: RequestRow) {
  const state = stateOf(request)
  return state === 'open' ? {} : outcomes[state].told
}

/** The number of a member's own answer. */
export const answerOf = ({ asks }: RequestRow, { agrees }: Asked) =>
  numbers[asks][agrees === null ? 'open' : agrees ? 'accepted' : 'refused']

export const asked = (database: Database, { id }: Pick<RequestRow, 'id'>) =>
  database.all<Asked>(
    `select position as positionType, userRoles.id as userRoleId, userId, name as roleName, roleHeadIcon, pid, agrees
     from bondAnswers join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId
     where requestId = ? order by position, bondAnswers.rowid`,
    id,
  )

export const requestRow = (database: Database, id: unknown) =>
  database.one<RequestRow>('select * from bondRequests where id = ?', text(id))

/** For those whom it concerns: who else asks learns nothing, not even that it is there. */
export function requestFor(call: Call, id: unknown, asks: Asks, isRole: (role: Asked) => boolean) {
  call.checked(id)
  const request = requestRow(call.database, id)
  const roles = request ? asked(call.database, request) : []
  if (request?.asks !== asks || !roles.some(isRole)) throw new Refusal('该申请不存在')
  return { request, roles }
}

/** The release of a bond that waits for answers, if there is one. */
export const openRelease = (database: Database, bondId: string) =>
  database.one<RequestRow>(
    "select * from bondRequests where bondId = ? and asks = 'release' and state = 'open' and createdAt > ?",
    ...[bondId, Date.now() - ANSWER_WITHIN],
  )

/** The number tells what was asked, and so does who has asked. Of some it is known that they agree. */
export function ask(
  database: Database,
  request: Pick<RequestRow, 'asks' | 'userRoleId' | 'words'> & Partial<RequestRow>,
  members: (Pick<Member, 'userRoleId' | 'positionType'> & { agrees?: boolean })[],
) {
  const id = recordId()
  database.insert('bondRequests', { id, state: 'open', createdAt: Date.now(), ...request })
  for (const { userRoleId, positionType, agrees = userRoleId === request.userRoleId } of members)
    database.insert('bondAnswers', { requestId: id, userRoleId, position: positionType, agrees: agrees ? 1 : null })
  return id
}

/** Each of those who are asked hears of it by a card of its own. */
export const cardFor = (requestId: unknown, userRoleId: string) => `${text(requestId)} ${userRoleId}`

/** It is over: the cards that have told of it tell that too, whoever has answered them. */
export function settle(
  world: Pick<World, 'database' | 'messaging'>,
  request: RequestRow,
  state: keyof typeof outcomes,
) {
  const { database } = world
  database.run('update bondRequests set state = ?, bondId = ? where id = ?', state, request.bondId, request.id)
  for (const { userRoleId } of asked(database, request))
    changeCard(world, cardFor(request.id, userRoleId), outcomes[state].told)
}

/**
 * Notes the answer of the role that acts. `conclude` does what was asked as soon as all have agreed; answers whether that
 * is so.
 */
export function takeAnswer(
  call: Call,
  { request, roles }: ReturnType<typeof requestFor>,
  agrees: boolean,
  conclude: (request: RequestRow, roles: Asked[]) => void,
) {
  const { database, roleId } = call
  const state = stateOf(request)
  if (state !== 'open') throw new Refusal(outcomes[state].over)
  if (request.userRoleId === roleId) throw new Refusal('请等待对方处理')
  if (roles.some(role => role.userRoleId === roleId && role.agrees !== null))
    throw new Refusal('你已同意，请等待其他同伴同意')
  database.run(
    'update bondAnswers set agrees = ? where requestId = ? and userRoleId = ?',
    ...[agrees, request.id, roleId],
  )
  if (!agrees) {
    settle(call, request, 'refused')
    return false
  }
  if (roles.some(role => role.userRoleId !== roleId && role.agrees === null)) return false
  conclude(request, roles)
  settle(call, request, 'accepted')
  return true
}
