/*
 * Gives new accounts tasks for their first three or seven days and pays for them. newcomerDays is
 * the centre: it draws progress from the account's standing, the counted merits and what the
 * device has told, and joins it with earlier claims. Claiming, the reward for completion and the
 * count of waiting rewards all work on its result. It is empty once the days are over or when the
 * settings name the other form, and claims are then refused.
 */
import type { NewbieDay, NewbieTask, SevenDayTasks } from '@/api/records/task'
import { DAY } from '@/base/durations'
import type { Account } from '../accounts/accounts'
import { flag, whole } from '../arguments'
import type { Database } from '../database'
import { startOf } from '../date-text'
import { Refusal, type Call } from '../handler'
import { levelAt } from '../roles/levels'
import type { Merit } from './merits'
import { claimed, claimOnce, payOut } from './rewards'

/** What is no merit: how an account and its roles stand. */
interface Standing {
  /** It has taken its parcel. */
  parcel: number
  /** Of its highest role. */
  level: number
  roles: number
  signatures: number
  labels: number
  /** On how many it was here. */
  days: number
  badges: number
}

/**
 * Reads all of the standing in one query over the roles that are not hidden. Days and badges are
 * counted distinct, so two roles here on the same day make one day.
 */
function standingOf(database: Database, userId: string): Standing {
  const { experience, ...standing } = database.one<Omit<Standing, 'level'> & { experience: number }>(
    `with own as (select * from userRoles where userId = ?1 and not isHide)
     select newbieRewardAt is not null as parcel,
       (select ifnull(max(experience), 0) from own) as experience,
       (select count(*) from own) as roles,
       (select count(*) from own where signature <> '') as signatures,
       (select count(*) from roleCards join own on own.id = userRoleId where labelIds <> '[]') as labels,
       (select count(distinct day) from merits join own on own.id = userRoleId where merit = 'visit') as days,
       (select count(distinct badgeId) from ownedBadges join own on own.id = userRoleId) as badges
     from accounts where id = ?1`,
    userId,
  )!
  // The query gives the experience of the highest role, or 0 without a role; it is left out of the
  // result and replaced by its level.
  return { ...standing, level: levelAt(experience) }
}

/** Done on the device alone, which tells of it. */
export const toldByDevice = ['107', '302', '403']

/**
 * The third entry says where progress comes from: a merit, a field of Standing, or the device.
 * Merits and fields share one namespace here, and times looks among the fields first.
 */
type Task = [type: number, name: string, counts: Merit | keyof Standing | 'device', totalNum: number, qibNum: number]

/** The type begins with the day. The app leads from it to the page where the task is done, once there is one. */
const threeDays: Task[] = [
  [14, '收下新人礼包', 'parcel', 1, 5],
  [12, '去星球看3条动态', 'viewPost', 3, 5],
  [11, '写下个性签名', 'signatures', 1, 10],
  [13, '申请添加1位好友', 'askFriend', 1, 10],
  [16, '发布1条动态', 'post', 1, 10],
  [15, '完成1次匹配', 'match', 1, 10],
  [22, '给5条动态点赞', 'like', 5, 10],
  [24, '评论2条动态', 'comment', 2, 10],
  [23, '在聊天中送出1份礼物', 'gift', 1, 10],
  [26, '给名片选上标签', 'labels', 1, 10],
  [21, '再扮演1个角色', 'roles', 2, 10],
  [25, '让1个角色升到3级', 'level', 3, 20],
  [32, '累计登录3天', 'days', 3, 10],
  [35, '结交1位好友', 'befriend', 1, 20],
  [33, '加入1个群聊', 'joinGroup', 1, 20],
  [31, '动态收到1条评论', 'commented', 1, 10],
  [36, '动态收到3个赞', 'liked', 3, 10],
  [34, '写出1条神评', 'bestComment', 1, 30],
]

/**
 * Several tasks may read the same count: the first match finishes 201, and the second 207. A task
 * marked device must also stand in toldByDevice, or the handler refuses the report of it.
 */
const sevenDays: Task[] = [
  [101, '登录云栖屿', 'days', 1, 5],
  [102, '完善角色资料', 'editRole', 1, 10],
  [103, '完善社交名片', 'editCard', 1, 10],
  [104, '看3条精彩对戏', 'viewDrama', 3, 5],
  [105, '看看别人的主页', 'viewHome', 1, 5],
  [106, '给角色换上装扮', 'wear', 1, 10],
  [107, '了解角色等级', 'device', 1, 5],
  [201, '回应1次缘分匹配', 'match', 1, 10],
  [202, '在探索页认识新朋友', 'askFriend', 1, 10],
  [203, '看看同角色的大家写了什么', 'viewNamesakes', 1, 5],
  [204, '看看排行榜', 'viewRankings', 1, 5],
  [205, '关注1位喜欢的作者', 'follow', 1, 5],
  [206, '加入1个群聊', 'joinGroup', 1, 20],
  [207, '再完成1次匹配', 'match', 2, 10],
  [301, '和好友对戏10句', 'talk', 10, 10],
  [302, '生成1张对戏图', 'device', 1, 10],
  [303, '和小萤宝聊1次天', 'assistant', 1, 10],
  [304, '在群聊里说5句话', 'groupTalk', 5, 10],
  [305, '在聊天中送出1份礼物', 'gift', 1, 10],
  [306, '看10条动态', 'viewPost', 10, 5],
  [307, '培养1个5级角色', 'level', 5, 20],
  [401, '给喜欢的动态送礼', 'postGift', 1, 10],
  [402, '完成1个进阶任务', 'guideTask', 1, 10],
  [403, '在对戏中添加剧情', 'device', 1, 10],
  [404, '和好友对戏50句', 'talk', 50, 20],
  [405, '开启1次沉浸对戏', 'immersion', 1, 10],
  [406, '扮演2个角色', 'roles', 2, 10],
  [501, '和好友的友情升1级', 'closer', 1, 10],
  [502, '培养1个7级角色', 'level', 7, 20],
  [503, '绑定1次羁绊', 'bond', 1, 20],
  [504, '给1段羁绊送礼', 'bondGift', 1, 10],
  [505, '创建1个合集', 'createCollection', 1, 10],
  [601, '获得1枚徽章', 'badges', 1, 10],
  [602, '拜1位师父', 'apprentice', 1, 20],
  [603, '给师父送礼', 'masterGift', 1, 10],
  [604, '写出1条神评', 'bestComment', 1, 30],
  [701, '发出1个红包', 'redPacket', 1, 10],
  [702, '和好友的友情升3级', 'closer', 3, 20],
  [703, '培养1个10级角色', 'level', 10, 50],
  [704, '获得3枚徽章', 'badges', 3, 20],
]
/** For doing all of them. */
const COMPLETION = { name: 'seven days', qib: 200 }

/**
 * Dividing a type by perDay gives its day: 26 / 10 falls on day 2 and 307 / 100 on day 3.
 */
const forms = { 3: { tasks: threeDays, perDay: 10 }, 7: { tasks: sevenDays, perDay: 100 } }

/** The first days of an account, in which it has tasks of its own: the operators decide how many there are. */
export function firstDays({ settings }: Pick<Call, 'settings'>, { createdAt }: Account) {
  const days = settings.newcomerDays
  // Days run from the start of the day on which the account was made, not from its hour. An
  // account made at 23:00 is on day 2 an hour later.
  const begun = startOf('day', createdAt)
  const day = Math.floor((Date.now() - begun) / DAY) + 1
  return {
    isSeven: days === 7,
    /** 0 once they are over. */
    day: day <= days ? day : 0,
    secondsLeft: Math.max(0, Math.ceil((begun + days * DAY - Date.now()) / 1000)),
  }
}

/** The days of one form with their tasks, all of them open or not; none for an account that has the other form. */
export function newcomerDays(call: Pick<Call, 'database' | 'settings' | 'account'>, form: 3 | 7) {
  const { database, settings, account } = call
  const { day: current } = firstDays(call, account)
  // Both cases give an empty list, which claimNewcomerTask and claimCompletion take as the end of
  // the newcomer tasks.
  if (settings.newcomerDays !== form || !current) return []
  const { tasks, perDay } = forms[form]
  const had = claimed(database, account.id)
  const standing = standingOf(database, account.id)
  // Sums over all days and all roles of the account, hidden ones included, so progress made with
  // one role adds to that of another.
  const counted = new Map(
    database
      .all<{ merit: string; number: number }>(
        `select merit, sum(number) as number from merits join userRoles on userRoles.id = userRoleId
         where userId = ? group by merit`,
        account.id,
      )
      .map(({ merit, number }) => [merit, number]),
  )
  const told = new Set(
    database
      .all<{ taskType: string }>('select taskType from doneTasks where userId = ?', account.id)
      .map(({ taskType }) => taskType),
  )
  // A merit that was never counted has no entry in the map and gives 0. Types are stored as text
  // for the device, hence the conversion.
  const times = (type: number, counts: Task[2]) => {
    if (counts === 'device') return Number(told.has(String(type)))
    return counts in standing ? standing[counts as keyof Standing] : (counted.get(counts) ?? 0)
  }
  // Later days are listed with their progress too; isUnLock alone tells whether their rewards can
  // be claimed yet.
  return Array.from({ length: form }, (_, index): NewbieDay => {
    const day = index + 1
    const taskList = tasks
      .filter(([type]) => Math.floor(type / perDay) === day)
      .map(([type, name, counts, totalNum, qibNum]): NewbieTask => {
        // A claimed task is set to its full number, whatever the counts say now. Otherwise 5 days
        // here against 3 needed are capped to 3, so that the equality below holds.
        const isRewarded = had.has(nameOf(type))
        // It stays done: friends may be lost since, and a task may count something else by now.
        const finishNum = isRewarded ? totalNum : Math.min(totalNum, times(type, counts))
        const status = flag(finishNum === totalNum)
        return { type, name, desc: '', qibNum, finishNum, totalNum, status, rewardStatus: flag(isRewarded) }
      })
    // A day is finished when its rewards have been claimed, not when its tasks are merely done.
    return {
      day,
      isUnLock: flag(day <= current),
      isFinish: flag(taskList.every(({ rewardStatus }) => rewardStatus)),
      taskList,
    }
  })
}
/**
 * Claims of both forms lie under the account. Types of two digits in one and three in the other
 * keep their names from colliding.
 */
const nameOf = (type: number) => `newcomer ${type}`

const isWaiting = ({ status, rewardStatus }: NewbieTask) => Boolean(status && !rewardStatus)

/** Rewards that wait on the days which have begun. */
export const countWaiting = (days: NewbieDay[]) =>
  days.filter(({ isUnLock }) => isUnLock).flatMap(({ taskList }) => taskList.filter(isWaiting)).length

export function claimNewcomerTask(call: Call, form: 3 | 7, type: unknown) {
  const { database, account } = call
  // Progress is worked out afresh from the database, so what the app believes about the task plays
  // no part.
  const day = newcomerDays(call, form).find(({ taskList }) => taskList.some(task => task.type === whole(type)))
  const task = day?.taskList.find(task => task.type === whole(type))
  if (!day || !task) throw new Refusal('新手任务已经结束啦')
  // Must be checked apart from the status, since a task of a later day can already be done.
  if (!day.isUnLock) throw new Refusal(`第${day.day}天开启任务噢`)
  if (!task.status) throw new Refusal('还没有完成哦')
  // Recorded before paying, so that a claim that fails pays nothing. The checks above let a
  // claimed task through, as its status stays done.
  claimOnce(database, account.id, nameOf(task.type))
  payOut(database, account.id, { qib: task.qibNum }, '新手任务')
}

/**
 * The completion reward is claimed apart from the tasks, and its flag comes from the claims even
 * when the list is empty.
 */
export function sevenDayTasks(call: Pick<Call, 'database' | 'settings' | 'account'>): SevenDayTasks {
  return {
    taskList: newcomerDays(call, 7),
    receiveFinishAllTaskReward: flag(claimed(call.database, call.account.id).has(COMPLETION.name)),
    qibNum: COMPLETION.qib,
  }
}

export function claimCompletion(call: Call) {
  const { database, account } = call
  const tasks = newcomerDays(call, 7).flatMap(({ taskList }) => taskList)
  // Has to come before the next check: every is true for an empty list, so an account past its
  // days would otherwise be paid.
  if (!tasks.length) throw new Refusal('新手任务已经结束啦')
  // Looks at whether the tasks are done; their own rewards may still be waiting.
  if (!tasks.every(({ status }) => status)) throw new Refusal('还没有完成全部任务哦')
  claimOnce(database, account.id, COMPLETION.name)
  payOut(database, account.id, { qib: COMPLETION.qib }, '七日任务全部完成')
}
