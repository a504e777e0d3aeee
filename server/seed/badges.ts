/*
 * Gives a few seeded roles a past: counted deeds, the badges and achievements these lead to, and a
 * wall with badges hung on it. For each role the deeds are written first, then badges and
 * achievements are worked out deed by deed, and the wall comes last. At the end everything is
 * marked as seen and claimed, so that old successes don't show up as news.
 */
import { DAY, HOUR } from '@/base/durations'
import { BadgeWallLayout } from '@/base/enums'
import { noteReached } from '../achievements/achievements'
import { earnBadges } from '../badges/badges'
import { giveWall, setWall, styleOf } from '../badges/walls'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { recordId } from '../ids'
import type { Merit } from '../tasks/merits'
import { seededRoleId } from './role-id'

const { HONEYCOMB_A, HONEYCOMB_B } = BadgeWallLayout

/** What these have done so far, which has won them badges and achievements; their wall, and what hangs there by place. */
const collectors: [role: string, done: Partial<Record<Merit, number>>, wallType: number, places: string][] = [
  [
    '01/sun-wukong',
    {
      befriend: 24,
      liked: 640,
      match: 18,
      talk: 3200,
      gift: 12,
      like: 130,
      comment: 64,
      signIn: 24,
      post: 12,
      immersion: 11,
      createCollection: 1,
      viewHome: 520,
      follow: 9,
      wear: 4,
    },
    HONEYCOMB_A,
    'friend-3 traveller-3 performer-3 beloved-3 guardian-2 bonded-2 storyteller-2 sage-2 collector-1',
  ],
  [
    '02/lin-daiyu',
    { post: 104, comment: 310, like: 1020, liked: 88, talk: 420, nightTalk: 9, befriend: 6, signIn: 22, follow: 3 },
    HONEYCOMB_B,
    'gardener-3 writer-3 sage-3 nightowl-2 - beloved-2',
  ],
  [
    '03/tang-sanzang',
    { talk: 340, groupTalk: 2100, signIn: 104, viewHome: 30, befriend: 3, gift: 3 },
    BadgeWallLayout.ROW,
    'master-3 - guardian-3 - performer-2',
  ],
  ['05/lamp-keeper', { nightTalk: 31, immersion: 2, talk: 24 }, BadgeWallLayout.ROW, '- nightowl-3 storyteller-1'],
]

/** For worlds of any age that know no badges yet. */
export function seedBadges(database: Database) {
  // A single owned badge, whoever has it, stops the whole function, so later calls add nothing.
  if (database.one('select 1 from ownedBadges')) return
  const at = Date.now() - 9 * DAY
  for (const [role, done, wallType, places] of collectors) {
    const userRoleId = seededRoleId(role)
    // A world may lack some of these roles; they are skipped.
    if (!database.one('select 1 from userRoles where id = ?', userRoleId)) continue
    for (const [index, [merit, number]] of Object.entries(done).entries()) {
      const day = dateText(at).slice(0, 10)
      database.run('insert or ignore into merits values (?, ?, ?, ?)', userRoleId, merit, day, number)
      // Deeds lie an hour apart in the order written: sun-wukong's fourteen run from nine days ago
      // to thirteen hours later.
      earnBadges(database, userRoleId, merit as Merit, at + index * HOUR)
      noteReached(database, userRoleId, merit as Merit, at + index * HOUR)
    }
    // A dash keeps its place empty: in lin-daiyu's list the fifth entry becomes null and beloved-2
    // stays sixth.
    const ids = places.split(' ').map(badge => (badge === '-' ? null : recordId(`badge ${badge}`)))
    giveWall(database, userRoleId, styleOf(wallType))
    setWall(database, userRoleId, styleOf(wallType), ids)
  }
  database.run('update ownedBadges set isAnnounced = 1, isSeen = 1')
  database.run('update achievements set claimedAt = reachedAt')
}
