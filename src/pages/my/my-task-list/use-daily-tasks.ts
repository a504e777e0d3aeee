import { watch } from 'vue'
import { taskApi, userApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import type { Task, TaskBox } from '@/api/records/task'
import { useRecord } from '@/components/controls/use-record'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

const DAILY = 2
export const DUE = 2

/** What the current role can do today, what it has won by it, and its score. */
export function useDailyTasks() {
  const { userRole } = useUserStore()
  const redDots = useRedDotStore()
  /** All of it or nothing: what is shown always belongs together. */
  const record = useRecord(async () => {
    const userRoleId = userRole.id
    const [tasks, boxes, role] = await Promise.all([
      taskApi.getMyTaskList({ type: DAILY, userRoleId, newVersion: true }),
      taskApi.getMyTaskBox({ userRoleId }),
      userApi.queryUserRoleBaseInfo({ id: userRoleId }),
    ])
    return { tasks: tasks.data?.dataList ?? [], boxes: boxes.data?.dataList ?? [], role: role.data ?? {} }
  })
  const { data: day, reload } = record
  watch(day, told => {
    const due = (entries: { status: number }[]) => entries.filter(({ status }) => status === DUE).length
    if (told) redDots.$patch({ everyTask: due(told.tasks), everyActive: due(told.boxes) })
  })

  /** Who is refused sees what has changed meanwhile, such as the day. After a lost answer the next tap gets it. */
  async function ask<Reply>(request: Promise<Reply>) {
    try {
      return await request
    } catch (failure) {
      if (isAnswer(failure)) void reload()
      throw failure
    }
  }

  return {
    record,

    /** Gives the level that the role has reached by it, with what that brings, if it is a new one. */
    async claim(task: Task) {
      const before = day.value?.role.level ?? 0
      const { data } = await ask(taskApi.receiveAward({ id: task.id, userRoleId: userRole.id }))
      const tasks = day.value!.tasks.map(other => (other.id === task.id ? { ...task, ...data } : other))
      day.value = { ...day.value!, tasks }
      const { updateUserRoleLevel, newLevel: level, cardName, cardIcon } = data
      return updateUserRoleLevel && level > before ? { level, cardName, cardIcon } : undefined
    },

    async openBox({ id }: TaskBox) {
      const { data } = await ask(taskApi.openTaskBox({ id, userRoleId: userRole.id }))
      day.value = { ...day.value!, boxes: data?.dataList ?? [] }
    },
  }
}
