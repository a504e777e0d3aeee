/*
 * Works out a role's daily tasks and the boxes that their score opens, and pays for both. dayOf
 * compares the merits of the day with the task table and with earlier claims. claimTask and
 * openBox pass its entries to claim, which refuses open ones and records the claim; only then is
 * the reward paid and the list built again. Merits and claims belong to the role, while payments
 * go to the account.
 */
import type { Task, TaskBox } from '@/api/records/task'
import { text } from '../arguments'
import type { Database } from '../database'
import { today } from '../date-text'
import { Refusal, type Call } from '../handler'
import type { Merit } from './merits'
import { gainExperience } from './progress'
import { claimed, claimOnce, giftOf, payOut, rewardText, type Reward } from './rewards'

interface DailyTask extends Reward {
  /** The app leads from it to the page where the task is done. */
  code: number
  title: string
  merit: Merit
  needCount: number
  /** Adds to the role's score, which opens the boxes. */
  activityNum: number
  experience: number
}

/**
 * The reward is spread in last, so a task without one has neither qib nor gift, and dayOf fills in
 * the defaults.
 */
const task = (
  code: number,
  title: string,
  [merit, needCount]: [Merit, number],
  activityNum: number,
  experience: number,
  reward: Reward = {},
): DailyTask => ({ code, title, merit, needCount, activityNum, experience, ...reward })

/** The scores add up to more than the last box takes, so nobody has to do them all. */
const tasks = [
  task(11, '去星球看3条动态', ['viewPost', 3], 10, 5),
  task(26, '给3条动态点赞', ['like', 3], 10, 5),
  task(28, '给喜欢的动态写1条评论', ['comment', 1], 10, 10),
  task(20, '和其他角色说5句话', ['talk', 5], 15, 10),
  task(12, '发布1条动态', ['post', 1], 15, 10, { qib: 5 }),
  task(33, '关注1个角色', ['follow', 1], 10, 5),
  task(41, '完成1次匹配', ['match', 1], 10, 10),
  task(25, '在聊天中送出1份礼物', ['gift', 1], 10, 10, { gift: 'rose' }),
  task(40, '看看排行榜', ['viewRankings', 1], 5, 5),
  task(39, '看看最近的活动', ['viewActivities', 1], 5, 5),
  task(27, '我的动态收到1个赞', ['liked', 1], 10, 10),
]

const boxes: (Reward & { activityNum: number })[] = [
  { activityNum: 20, qib: 10 },
  { activityNum: 40, gift: 'rose' },
  { activityNum: 60, qib: 20 },
  { activityNum: 80, gift: 'milk-tea' },
  { activityNum: 100, qib: 30 },
]

const OPEN = 1
export const CLAIMABLE = 2
const CLAIMED = 3
const statusTexts = { [OPEN]: '去完成', [CLAIMABLE]: '待领取', [CLAIMED]: '已领取' }
/**
 * Claimed goes before done, so an entry that has been paid does not show as claimable again.
 */
const statusOf = (isDone: boolean, isClaimed: boolean) => (isClaimed ? CLAIMED : isDone ? CLAIMABLE : OPEN)

/** Ids name their day: a page that was left open over midnight claims nothing of the new one. */
const idOf = (day: string, name: string | number) => `${day} ${name}`
/**
 * The prefix keeps claims of boxes apart from those of tasks, which are stored under the bare
 * code: there is both a task 20 and a box 20.
 */
const boxName = (activityNum: number) => `box ${activityNum}`

/** What a role has done today, what it has claimed of it, and what it has to gain by it. */
export function dayOf(database: Database, roleId: string) {
  const day = today()
  const had = claimed(database, roleId, day)
  const done = new Map(
    database
      .all<{ merit: Merit; number: number }>(
        'select merit, number from merits where userRoleId = ? and day = ?',
        roleId,
        day,
      )
      .map(({ merit, number }) => [merit, number]),
  )
  // Tasks count once they are claimed, not when they are merely done. Claiming 20 and 12 gives 15
  // + 15 = 30, which opens the box at 20 but not the one at 40.
  const score = tasks.reduce((sum, { code, activityNum }) => sum + (had.has(String(code)) ? activityNum : 0), 0)

  return {
    score,
    tasks: tasks.map(({ code, title, merit, needCount, activityNum, experience, qib = 0, gift }) => {
      // Capped so that the equality below also holds for those who did more: 7 likes where 3 are
      // needed give 3. A merit without a row counts as 0.
      const doCount = Math.min(needCount, done.get(merit) ?? 0)
      const status = statusOf(doCount === needCount, had.has(String(code)))
      const present: [string, number][] = gift ? [[giftOf(database, gift).giftName, 1]] : []
      return {
        id: idOf(day, code),
        code: String(code),
        title,
        subTitle: rewardText([['经验值', experience], ['活跃度', activityNum], ['云栖币', qib], ...present]),
        experience,
        activityNum,
        qib,
        gift: present.length,
        doCount,
        needCount,
        status,
        statusText: statusTexts[status],
      } satisfies Task
    }),
    boxes: boxes.map(({ activityNum, qib = 0, gift }) => {
      const present = gift && giftOf(database, gift)
      return {
        id: idOf(day, boxName(activityNum)),
        activityNum,
        status: statusOf(score >= activityNum, had.has(boxName(activityNum))),
        giftIcon: present ? present.icon : '',
        giftName: present ? present.giftName : '',
        giftNum: present ? 1 : 0,
        qib,
        subTitle: rewardText(present ? [[present.giftName, 1]] : [['云栖币', qib]]),
      } satisfies TaskBox
    }),
  }
}

/** Notes that one entry is paid for, once, and gives its place. */
function claim({ database, roleId }: Call, id: unknown, entries: { id: string; status: number }[]) {
  // An id of another day or an unknown one gives -1, hence no entry and a refusal. The place also
  // fits the tasks or boxes table, because dayOf keeps their order.
  const place = entries.findIndex(entry => entry.id === text(id))
  const entry = entries[place]
  if (!entry) throw new Refusal('新的一天开始啦，昨天的奖励不能再领取了')
  if (entry.status === OPEN) throw new Refusal('还没有完成哦')
  // Splits at the first space only, as the name may contain one itself: what follows the day stays
  // whole as "box 40".
  const [day = '', name = ''] = entry.id.split(/ (.*)/)
  // An entry already claimed passes the check for open ones, so a repeated claim is left to
  // claimOnce.
  claimOnce(database, roleId, name, day)
  return place
}

export function claimTask(call: Call, id: unknown) {
  const { database, account, roleId } = call
  const place = claim(call, id, dayOf(database, roleId).tasks)
  const task = tasks[place]!
  payOut(database, account.id, task, '每日任务')
  const { isNewLevel, to, card } = gainExperience(database, roleId, task.experience)
  // Built anew, because the entries from before the claim still show the task as claimable.
  return { ...dayOf(database, roleId).tasks[place], updateUserRoleLevel: isNewLevel, newLevel: to, ...card }
}

export function openBox(call: Call, id: unknown) {
  const { database, account, roleId } = call
  // The claim runs while the arguments are worked out, so a refusal in it stops the payment.
  payOut(database, account.id, boxes[claim(call, id, dayOf(database, roleId).boxes)]!, '活跃度宝箱')
  return dayOf(database, roleId).boxes
}
