/*
 * Decides whether a question may be asked, finds its answer and stores both as a round. The stored
 * rounds are also the meter: the quota is the count of an account's rows for today, so whatever is
 * refused before the insert costs nothing.
 */
import { moderate } from '../moderation/moderation'
import { keepPace } from '../moderation/pace'
import { today } from '../date-text'
import { Refusal } from '../handler'
import { userRoleRow } from '../roles/user-roles'
import { count } from '../tasks/progress'
import type { World } from '../world'
import { answerTo } from './topics'

const LONGEST_QUESTION = 2000

/**
 * A class of its own lets the socket report a spent quota with another status than other refusals.
 */
export class UsedUp extends Refusal {}

/** What the account has asked today, and may still ask. */
export function quotaOf({ database, settings }: Pick<World, 'database' | 'settings'>, userId: string) {
  // 0 means no limit: `enabled` is then 0, and `ask` ignores that nothing remains.
  const totalRounds = settings.assistantRounds
  const { usedRounds } = database.one<{ usedRounds: number }>(
    'select count(*) as usedRounds from assistantRounds where userId = ? and day = ?',
    ...[userId, today()],
  )!
  return {
    enabled: totalRounds ? (1 as const) : (0 as const),
    totalRounds,
    usedRounds,
    remainingRounds: Math.max(0, totalRounds - usedRounds),
    currentRoundProgress: 0,
    messagesInCurrentRound: 0,
  }
}

interface Question {
  requestId: string
  text: string
  userId: string
  /** One of the account's own. */
  roleId: string
  origin: string
}

/** Keeps the question with its answer, and gives the answer. A question that comes again gets the same one. */
export function ask(world: World, { requestId, text, userId, roleId, origin }: Question) {
  const { database } = world
  return database.transaction(() => {
    const earlier = database.one<{ answer: string }>(
      'select answer from assistantRounds where userId = ? and requestId = ?',
      ...[userId, requestId],
    )
    // Stands before all checks, so that a question sent again after a lost connection gets its
    // answer even when the quota is spent.
    if (earlier) return earlier.answer
    const { enabled, remainingRounds } = quotaOf(world, userId)
    if (enabled && !remainingRounds) throw new UsedUp('今天的对话轮数已经用完咯~明天见')
    if (!text.trim()) throw new Refusal('小萤宝没有听清，再说一遍？')
    if ([...text].length > LONGEST_QUESTION) throw new Refusal(`太长啦，小萤宝一次只能读${LONGEST_QUESTION}字`)
    if (!moderate(text).isPass) throw new Refusal('这个话题小萤宝不能聊，换一个吧')
    keepPace(world, userId)
    // Read before the insert, which would otherwise make this very round the last one.
    const last = database.one<{ topic: string; answer: string }>(
      'select topic, answer from assistantRounds where userId = ? order by number desc limit 1',
      userId,
    )
    // Relies on the caller having checked the role, as the socket does with `ownsRole`.
    const { name: roleName } = userRoleRow(database, roleId)!
    const { topic, answer } = answerTo(text, { database, roleId, roleName, origin }, last)
    database.insert('assistantRounds', { userId, requestId, question: text, answer, topic, day: today() })
    count(world, roleId, 'assistant')
    return answer
  })
}
