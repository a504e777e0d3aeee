import type { Achievement, AchievementReward } from '@/api/records/achievement'
import type { AchievementReachInfo } from '@/base/app-events'
import { CustomMessageType } from '@/base/enums'
import { flag } from '../arguments'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { Refusal } from '../handler'
import { recordId } from '../ids'
import { userRoleRow } from '../roles/user-roles'
import { timesDone, type Merit } from '../tasks/merits'
import type { World } from '../world'
import { catalogue, categories, coinsOf } from './catalogue'

type Entry = (typeof catalogue)[number]
interface Reached {
  reachedAt: number
  claimedAt: number | null
}

export const IN_PROGRESS = 0
export const REACHED = 1
export const CLAIMED = 2
const SECRET = '隐藏成就'

const reachedBy = (database: Database, userRoleId: string) =>
  new Map(
    database
      .all<Reached & { achievementId: string }>('select * from achievements where userRoleId = ?', userRoleId)
      .map(({ achievementId, ...reached }) => [achievementId, reached]),
  )

const statusOf = (reached?: Reached) => (reached ? (reached.claimedAt ? CLAIMED : REACHED) : IN_PROGRESS)

function rewardsOf(database: Database, { difficulty, wins }: Entry): AchievementReward[] {
  const coins = { type: 'coin', name: '成就币', amount: coinsOf(difficulty) } as AchievementReward
  const title =
    wins &&
    database.one<{ titleName: string; titleImage: string }>(
      'select name as titleName, imageUrl as titleImage from titles where id = ?',
      recordId(`title ${wins}`),
    )
  return title ? [coins, { type: 'title', name: '称号', ...title } as AchievementReward] : [coins]
}

/** As far as the role has come with each, those to claim first and those claimed last. */
export function achievementsOf(database: Database, userRoleId: string, category = 'all') {
  const reached = reachedBy(database, userRoleId)
  const entries = catalogue.filter(entry => category === 'all' || entry.category === category)
  const order = [REACHED, IN_PROGRESS, CLAIMED]
  return entries
    .map(entry => achievementRecord(database, userRoleId, entry, reached.get(entry.id)))
    .sort((a, b) => order.indexOf(a.status) - order.indexOf(b.status))
}

function achievementRecord(database: Database, userRoleId: string, entry: Entry, reached?: Reached): Achievement {
  const status = statusOf(reached)
  const isSecret = entry.isHidden && status !== CLAIMED
  const currentValue = reached ? entry.target : Math.min(entry.target, timesDone(database, [userRoleId], entry.merit))
  return {
    id: entry.id,
    status,
    isHidden: flag(entry.isHidden),
    difficulty: entry.difficulty,
    title: isSecret ? SECRET : entry.title,
    description: isSecret ? '' : entry.description,
    currentValue: isSecret ? 0 : currentValue,
    targetValue: isSecret ? 0 : entry.target,
    achievedAt: reached ? dateText(reached.reachedAt) : '',
    rewards: rewardsOf(database, entry),
  }
}

export const unclaimed = (database: Database, userRoleId: string) => {
  const reached = reachedBy(database, userRoleId)
  return catalogue.filter(({ id }) => statusOf(reached.get(id)) === REACHED)
}

export function categoriesOf(database: Database, userRoleId: string) {
  const waiting = unclaimed(database, userRoleId)
  return Object.entries(categories).map(([categoryCode, categoryName]) => ({
    categoryCode,
    categoryName,
    hasUnclaimed: flag(waiting.some(({ category }) => categoryCode === 'all' || category === categoryCode)),
  }))
}

export function statsOf(database: Database, userRoleId: string) {
  const reached = reachedBy(database, userRoleId)
  const claimed = catalogue.filter(({ id }) => statusOf(reached.get(id)) === CLAIMED)
  return {
    achievementCoin: claimed.reduce((sum, { difficulty }) => sum + coinsOf(difficulty), 0),
    collectProgress: { current: reached.size, total: catalogue.length },
  }
}

/** Gives the role what comes with these, once, and tells it as one: the coins in a sum, then the titles. */
export function claim(database: Database, userRoleId: string, entries: Entry[]) {
  return database.transaction(() => {
    for (const entry of entries) {
      const isFirst = database.run(
        'update achievements set claimedAt = ? where userRoleId = ? and achievementId = ? and claimedAt is null',
        Date.now(),
        userRoleId,
        entry.id,
      )
      if (!isFirst) throw new Refusal('这个成就还不能领取')
      if (!entry.wins) continue
      database.run(
        'insert or ignore into ownedTitles (userRoleId, titleId, gainedAt, isNew) select ?, id, ?, 1 from titles where id = ?',
        userRoleId,
        Date.now(),
        recordId(`title ${entry.wins}`),
      )
    }
    const rewards = entries.flatMap(entry => rewardsOf(database, entry))
    const [coins, titles] = [rewards.filter(({ amount }) => amount), rewards.filter(({ type }) => type === 'title')]
    const amount = coins.reduce((sum, reward) => sum + reward.amount, 0)
    return { rewards: [...coins.slice(0, 1).map(reward => ({ ...reward, amount })), ...titles] }
  })
}

/** Notes what the role has reached by this merit, and answers with what is new. */
export function noteReached(database: Database, userRoleId: string, merit: Merit, reachedAt = Date.now()) {
  const within = catalogue.filter(entry => entry.merit === merit)
  const times = within.length ? timesDone(database, [userRoleId], merit) : 0
  return within.filter(
    ({ id, target }) =>
      target <= times &&
      database.run(
        'insert or ignore into achievements (userRoleId, achievementId, reachedAt) values (?, ?, ?)',
        ...[userRoleId, id, reachedAt],
      ),
  )
}

/** After each merit: whoever plays the role is told of each achievement. */
export function reachAchievements(
  { database, messaging }: Pick<World, 'database' | 'messaging'>,
  role: string,
  merit: Merit,
) {
  const reached = noteReached(database, role, merit)
  if (!reached.length) return
  const { userId: userID } = userRoleRow(database, role)!
  if (!messaging.online().includes(userID)) return
  for (const { title, difficulty, isHidden } of reached) {
    const extra: AchievementReachInfo = { achievementTitle: isHidden ? SECRET : title, difficulty }
    messaging.pushNotice({
      userID,
      customData: { imMsgZovType: CustomMessageType.ACHIEVEMENT_REACH, extra: JSON.stringify(extra) },
    })
  }
}
