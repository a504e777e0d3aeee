import { MINUTE } from '@/base/durations'
import { ActStatus } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import type { Proposal } from '@/messages/kinds/scenes'
import { flag, text } from '../arguments'
import type { Database } from '../database'
import { areFriends } from '../friends/friends'
import { Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { userRoleRow } from '../roles/user-roles'

/** As one of its two roles sees it. */
export interface Theater {
  id: string
  storyId: string
  actId: string | null
  proposal: Proposal | null
  proposedBy: string | null
  editor: string | null
  editorHeardAt: number
  editorBusyAt: number
  isInside: 0 | 1
  peer: string
  isPeerInside: 0 | 1
}

const SELECT = `
  select theaters.*, own.isInside, peer.userRoleId as peer, peer.isInside as isPeerInside
  from theaters
  join players as own on own.theaterId = theaters.id
  join players as peer on peer.theaterId = theaters.id and peer.userRoleId <> own.userRoleId`

const theaterBetween = (database: Database, roleId: string, peer: string) =>
  database.one<Theater>(`${SELECT} where session = ? and own.userRoleId = ?`, genR2RSid([roleId, peer]), roleId)

export function openTheater(database: Database, roleId: string, peer: string) {
  const known = theaterBetween(database, roleId, peer)
  if (known) return known
  const theaterId = recordId()
  database.insert('theaters', { id: theaterId, session: genR2RSid([roleId, peer]), storyId: recordId() })
  for (const userRoleId of [roleId, peer]) database.insert('players', { theaterId, userRoleId })
  return theaterBetween(database, roleId, peer)!
}

export interface TheaterArgs {
  theaterId?: unknown
  storyId?: unknown
}

/** For one of its players; refuses everybody else. */
export function theaterFor({ database, roleId, checked }: Call, { theaterId, storyId }: TheaterArgs) {
  checked([theaterId, storyId])
  const theater = database.one<Theater>(
    `${SELECT} where theaters.id = ? and own.userRoleId = ?`,
    text(theaterId),
    roleId,
  )
  if (!theater) throw new Refusal('该剧场不存在')
  return theater
}

/** The same, as long as the story that is meant goes on. */
export function storyFor(call: Call, args: TheaterArgs, codeOfEnd?: number) {
  const theater = theaterFor(call, args)
  if (theater.storyId !== text(args.storyId)) throw new Refusal('这个故事已经结束了', codeOfEnd)
  return theater
}

interface ActRow {
  id: string
  place: number
  title: string
  content: string
  backgroundImage: string
}

/** In their order, which alone decides which are over. */
export function actsOf(database: Database, { id, actId }: Theater) {
  const rows = database.all<ActRow>('select * from acts where theaterId = ? order by place', id)
  const playing = rows.findIndex(act => act.id === actId)
  return rows.map((act, index) => ({
    ...act,
    orderIndex: index + 1,
    status: index === playing ? ActStatus.PLAYING : index < playing ? ActStatus.ENDED : ActStatus.WAITING,
  }))
}

/** In ms: an open list is heard of every 30 seconds. */
const SILENCE = 90_000
/** In ms without anything done. */
const LONGEST_EDIT = 30 * MINUTE

/** Whether the acts are still in the hands of who last arranged them. */
export const isEdited = ({ editor, editorHeardAt, editorBusyAt }: Theater, now = Date.now()) =>
  editor !== null && now - editorHeardAt < SILENCE && now - editorBusyAt < LONGEST_EDIT

/** The editor may have been silent for long, as long as nobody else has taken over. */
export const mayEdit = ({ editor, editorBusyAt }: Theater, roleId: string) =>
  editor === roleId && Date.now() - editorBusyAt < LONGEST_EDIT

/** What `roleId` is told about the theater; `from` is its own side. */
export function immersionState(database: Database, roleId: string, peer: string) {
  const theater = areFriends(database, roleId, peer) && theaterBetween(database, roleId, peer)
  if (!theater) return { theaterCreateStatus: 0 }
  const acts = actsOf(database, theater)
  const act = acts.find(({ status }) => status === ActStatus.PLAYING)
  const asks = (proposal: Proposal, by: string) => flag(theater.proposal === proposal && theater.proposedBy === by)
  const isBusy = isEdited(theater)
  return {
    theaterId: theater.id,
    storyId: theater.storyId,
    theaterCreateStatus: 1,
    storyStatus: flag(act !== undefined),
    configStatus: flag(isBusy),
    editingUserId: isBusy ? userRoleRow(database, theater.editor)!.userId : '',
    totalActs: acts.length,
    currentActIndex: act?.orderIndex ?? 0,
    currentActId: act?.id ?? '',
    currentActTitle: act?.title ?? '',
    currentActContent: act?.content ?? '',
    currentActBackgroundImage: act?.backgroundImage ?? '',
    fromEnableStatus: theater.isInside,
    toEnableStatus: theater.isPeerInside,
    fromStartStatus: asks('start', roleId),
    toStartStatus: asks('start', peer),
    fromNextActStatus: asks('nextAct', roleId),
    toNextActStatus: asks('nextAct', peer),
    fromEndStatus: asks('end', roleId),
    toEndStatus: asks('end', peer),
  }
}
