/*
 * Connects the app's task operations with the modules that do the work, in three groups: daily
 * tasks with sign-in and levels, the tasks of newcomers, and the lessons. The handlers mostly
 * unpack arguments and wrap lists in dataList. Two of them also note a visit before they list
 * anything, and doSevenTask writes to the database itself.
 */
import { taskRows } from '@/api/operations/tasks'
import { text } from '../arguments'
import { answer, Refusal } from '../handler'
import { saveUsageEvent } from '../reports/usage-events'
import { claimTask, dayOf, openBox } from './daily-tasks'
import { experienceRules } from './merits'
import { finishLesson, guideTasks, lessonTalk } from './guide-tasks'
import { levelTable } from './level-gifts'
import { claimCompletion, claimNewcomerTask, newcomerDays, sevenDayTasks, toldByDevice } from './newcomer-tasks'
import { countView } from './progress'
import { signIn, signInState } from './sign-in'

export const dailyTasks = answer(taskRows, {
  getMyTaskList: (_, { database, roleId }) => ({ dataList: dayOf(database, roleId).tasks }),
  receiveAward: ({ id }, call) => claimTask(call, id),
  getMyTaskBox: (_, { database, roleId }) => ({ dataList: dayOf(database, roleId).boxes }),
  openTaskBox: ({ id }, call) => ({ dataList: openBox(call, id) }),

  querySignin: (_, call) => signInState(call),
  signin: (_, call) => signIn(call, false),
  signinOne: (_, call) => signIn(call, true),

  getLevelList: (_, { database }) => ({ dataList: levelTable(database) }),
  getLevelTaskList: () => ({ dataList: experienceRules }),
})

/**
 * The 3 and 7 passed on choose the form of the newcomer tasks. An account whose settings have the
 * other form gets an empty list and cannot claim.
 */
export const newcomerTasks = answer(taskRows, {
  getNewbieTaskList(_, call) {
    // Goes before the list is built, so that today's visit can already count for the tasks about
    // days.
    countView(call, 'visit')
    return { dataList: newcomerDays(call, 3) }
  },
  receiveAwardNewbieTask: ({ type }, call) => claimNewcomerTask(call, 3, type),
  getSevenTaskList(_, call) {
    // As above, the visit comes first: the task of the first day asks for one day here.
    countView(call, 'visit')
    return sevenDayTasks(call)
  },
  receiveAwardSevenTask: ({ taskType }, call) => claimNewcomerTask(call, 7, taskType),
  receiveCompletion: (_, call) => claimCompletion(call),

  /** Of anything else the services know by themselves whether it was done. */
  doSevenTask({ taskType }, { database, account }) {
    // Made text before the comparison, because toldByDevice holds strings.
    const type = text(taskType)
    if (!toldByDevice.includes(type)) throw new Refusal('该任务不存在')
    // A report that collides with a stored row is ignored, so telling of the same task twice does
    // no harm.
    database.run('insert or ignore into doneTasks values (?, ?, ?)', account.id, type, Date.now())
  },

  eventSevenTask: ({ eventKey, day }, call) => saveUsageEvent(call, text(eventKey, 100), { day: text(day, 10) }),
})

/**
 * Reading a talk changes nothing; only getReceiveAward finishes a lesson and pays for it.
 */
export const lessons = answer(taskRows, {
  getTbTaskList: (_, { database, account }) => ({ dataList: guideTasks(database, account.id) }),
  getTbMsgList: ({ tbTaskId }, { database, account }) => ({ dataList: lessonTalk(database, account.id, tbTaskId) }),
  getReceiveAward: ({ tbTaskId }, call) => finishLesson(call, tbTaskId),
})
