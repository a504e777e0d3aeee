/*
 * Leads an account through short lessons in a fixed order and pays for each one finished. Which
 * lesson is open is not stored: guideTasks derives it from the claims of the account. lessonTalk
 * and finishLesson both go through openLesson, which refuses locked lessons. Finishing records a
 * claim, and that unlocks the next lesson when the list is built again.
 */
import type { GuidedTaskGroup } from '@/api/records/task'
import type { Database } from '../database'
import { Refusal, type Call } from '../handler'
import { text } from '../arguments'
import { talkOf } from '../newbie/talks'
import { count } from './progress'
import { claimed, claimOnce, payOut } from './rewards'

const QIB = 10

/** Short lessons with the mascot, one after the other. The ids name what each is about. */
const groups: { title: string; lessons: Record<string, string> }[] = [
  { title: '初来乍到', lessons: { roles: '认识你的角色', skins: '皮上与皮下', planets: '星球是什么' } },
  { title: '开始对戏', lessons: { talk: '怎么和别人对戏', plots: '用剧情推进故事', manners: '对戏的礼仪' } },
  { title: '玩转云栖屿', lessons: { friends: '扩列与匹配', bonds: '羁绊与师徒', safety: '保护好自己' } },
]

/**
 * Must stay 0, as openLesson takes a falsy status for locked.
 */
const LOCKED = 0
const OPEN = 1
const DONE = 3
const statusTexts = { [LOCKED]: '未解锁', [OPEN]: '去完成', [DONE]: '已完成' }
/**
 * The name under which the claim is stored. Changing it, or a lesson's id, would make finished
 * lessons count as unfinished.
 */
const nameOf = (lesson: string) => `lesson ${lesson}`

/** The first lesson that has not been finished is open, and all later ones are locked. */
export function guideTasks(database: Database, userId: string): GuidedTaskGroup[] {
  const had = claimed(database, userId)
  const lessons = groups.flatMap(group => Object.keys(group.lessons))
  // Searches across the groups in their order, so after roles, skins and planets comes talk in the
  // second group. It is undefined when all are finished, and then no lesson is open.
  const next = lessons.find(lesson => !had.has(nameOf(lesson)))
  const statusOf = (lesson: string) => (had.has(nameOf(lesson)) ? DONE : lesson === next ? OPEN : LOCKED)
  return groups.map(({ title, lessons }) => {
    const tbTaskList = Object.entries(lessons).map(([id, title]) => {
      const status = statusOf(id)
      return { id, title, status, statusText: statusTexts[status], qib: QIB }
    })
    const finished = tbTaskList.filter(({ status }) => status === DONE).length
    // At most one lesson is open, so at most one group is current. With two of its three lessons
    // finished, it shows 2/3.
    const isCurrent = tbTaskList.some(({ status }) => status === OPEN)
    return {
      groupTitle: title,
      groupStatus: finished === tbTaskList.length ? DONE : isCurrent ? OPEN : LOCKED,
      groupStatusText: `${finished}/${tbTaskList.length}`,
      tbTaskList,
    }
  })
}

export const hasFinishedGuide = (database: Database, userId: string) =>
  guideTasks(database, userId).every(({ groupStatus }) => groupStatus === DONE)

function openLesson(database: Database, userId: string, id: unknown) {
  const lesson = guideTasks(database, userId)
    .flatMap(({ tbTaskList }) => tbTaskList)
    .find(lesson => lesson.id === text(id))
  // Refuses unknown ids and locked lessons alike. Finished ones pass, so their talk can be played
  // again.
  if (!lesson?.status) throw new Refusal('当前任务未解锁')
  return lesson
}

export const lessonTalk = (database: Database, userId: string, id: unknown) =>
  talkOf(openLesson(database, userId, id).id)

/** The lesson has been played to its end. */
export function finishLesson(call: Call, id: unknown) {
  const { database, account } = call
  const lesson = openLesson(database, account.id, id)
  // Comes before the payment, so that nothing is paid if the claim fails. A finished lesson gets
  // this far too, which leaves repeats to claimOnce.
  claimOnce(database, account.id, nameOf(lesson.id))
  payOut(database, account.id, { qib: lesson.qib }, '进阶之路')
  // Lessons are claimed by account but merits are counted by role, so without a current role there
  // is nothing to count for.
  if (account.currentRoleId) count(call, account.currentRoleId, 'guideTask', lesson.id)
  return { icon: '/static/my/qib.png', qib: lesson.qib }
}
