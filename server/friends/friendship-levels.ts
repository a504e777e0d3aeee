/*
 * Turns answered lines between two friends into points, and points into a level with a title and a
 * picture. The points live in one row per pair, keyed by genR2RSid, so lines from either side must
 * lead to the same key or no answer would be recognised. Levels are not stored with the points but
 * worked out at each read, so changing a constant also moves friendships that exist already. What
 * each side has been told is kept apart, in the shownLevel of its own friends row.
 */
import type { FriendLevelUp } from '@/api/records/friend'
import { genR2RSid } from '@/base/ids'
import type { Database } from '../database'
import { areFriends } from './friends'
import { today } from '../date-text'
import { userRoleRow } from '../roles/user-roles'

const POINTS_A_LEVEL = 10
const HIGHEST = 60
const POINTS_A_DAY = 30
const PICTURE = '/static/chat/friend-relation-stone1.png'

/** Every tenth level has a name of its own. */
const titles = ['相谈甚欢', '志趣相投', '推心置腹', '患难与共', '莫逆之交', '一生知己']

/**
 * Index 0 spans levels 1 to 10 and index 5 levels 51 to 60, which ends at HIGHEST. stageAt relies
 * on the ascending order.
 */
export const milestones = titles.map((relationTitle, index) => ({
  startLevel: index * 10 + 1,
  endLevel: index * 10 + 10,
  relationTitle,
  imageUrl: `/content/friendships/milestone-${index + 1}.png`,
}))

/**
 * A title is earned at the end of its span: levels 1 to 9 get the fallback, 10 to 19 the title at
 * index 0, and 60 the one at index 5.
 */
const stageAt = (level: number) =>
  milestones.findLast(({ endLevel }) => endLevel <= level) ?? { relationTitle: '挚友初遇', imageUrl: PICTURE }
/**
 * Level 1 starts at 0 points: 9 points are still level 1, 10 are level 2, and from 590 on it stays
 * 60.
 */
const levelAt = (points: number) => Math.min(HIGHEST, 1 + Math.floor(points / POINTS_A_LEVEL))

interface Progress {
  points: number
  /**
   * The role whose line waits for an answer; null before the first line and right after an answer.
   */
  speaker: string | null
  day: string
  dayPoints: number
}

function progress(database: Database, session: string): Progress {
  const row = database.one<Progress>('select * from friendshipPoints where session = ?', session)
  const day = today()
  // A pair without a row keeps the defaults. A row from an earlier day keeps its points, but its
  // dayPoints read as 0.
  return { points: 0, speaker: null, ...row, day, dayPoints: row?.day === day ? row.dayPoints : 0 }
}

/** Friends come closer with every line that is answered. True when that lifts them to the next level. */
export function countLine(database: Database, from: string, to: string) {
  if (!areFriends(database, from, to)) return false
  const session = genR2RSid([from, to])
  const { points, speaker, day, dayPoints } = progress(database, session)
  // If one role writes twice, it stays the speaker and nothing is gained. The other's line is then
  // the answer and sets speaker to null, so each point takes at least two lines.
  const isAnswer = speaker !== null && speaker !== from
  const gain = isAnswer && dayPoints < POINTS_A_DAY ? 1 : 0
  database.run(
    'insert or replace into friendshipPoints (session, points, speaker, day, dayPoints) values (?, ?, ?, ?, ?)',
    session,
    points + gain,
    isAnswer ? null : from,
    day,
    dayPoints + gain,
  )
  return levelAt(points + gain) > levelAt(points)
}

/** The friendship as its page shows it; the first role is side A. */
export function friendshipInfo(database: Database, idA: string, idB: string) {
  const [a, b] = [userRoleRow(database, idA), userRoleRow(database, idB)]
  const { points, dayPoints } = progress(database, genR2RSid([idA, idB]))
  const interactLevel = levelAt(points)
  const { relationTitle, imageUrl } = stageAt(interactLevel)
  // At 25 points the level is 3 and the two bounds are 20 and 30. At level 60 the upper bound
  // stays 600, even if the points go beyond it.
  return {
    roleNameA: a?.name ?? '',
    roleHeadA: a?.roleHeadIcon ?? '',
    roleNameB: b?.name ?? '',
    roleHeadB: b?.roleHeadIcon ?? '',
    relationTitle,
    imageUrl,
    interactLevel,
    currentLevelInteractValue: (interactLevel - 1) * POINTS_A_LEVEL,
    interactValue: points,
    needInteractValue: interactLevel * POINTS_A_LEVEL,
    dayInteractValueLimit: POINTS_A_DAY,
    dayInteractValue: dayPoints,
  }
}

/** What there is to celebrate. Each of the two hears of a level once: asking counts as told. */
export function friendshipLevel(database: Database, userRoleId: string, friendRoleId: string): FriendLevelUp | null {
  if (!areFriends(database, userRoleId, friendRoleId)) return null
  const { interactLevel, relationTitle, imageUrl, roleHeadA, roleHeadB } = friendshipInfo(
    database,
    userRoleId,
    friendRoleId,
  )
  // The condition on shownLevel makes a second question at the same level change no row, which
  // leaves both flags 0. The friend's own row is not touched, so that side still hears of the
  // level.
  const isNew = database.run(
    'update friends set shownLevel = ? where userRoleId = ? and friendRoleId = ? and shownLevel < ?',
    interactLevel,
    userRoleId,
    friendRoleId,
    interactLevel,
  )
  const isMilestone = interactLevel % 10 === 0
  return {
    bigLevelTipFlag: isNew && isMilestone ? 1 : 0,
    levelTipFlag: isNew && !isMilestone ? 1 : 0,
    interactLevel,
    nextInteractLevel: Math.min(HIGHEST, (Math.floor(interactLevel / 10) + 1) * 10),
    relationTitle,
    imageUrl,
    roleHeadA,
    roleHeadB,
  }
}
