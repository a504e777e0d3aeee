import { watch } from 'vue'
import { taskApi, userApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import type { UserRole } from '@/api/records/role'
import type { Task, TaskBox } from '@/api/records/task'
import { useRecord } from '@/components/controls/use-record'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

interface Day {
  tasks: Task[]
  boxes: TaskBox[]
  role: Partial<UserRole>
}

const DAILY = 2
export const DUE = 2

/** What the current role can do today, what it has won by it, and its score. */
export function useDailyTasks() {
  const { userRole } = useUserStore()
  const redDots = useRedDotStore()
  /** All of it or nothing: what is shown always belongs together. */
  const record = useRecord(async (): Promise<Day> => {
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

  /** Who is refused sees what has changed meanwhile, such as the day. */
  async function ask<Reply>(request: Promise<Reply>) {
    try {
      return await request
    } catch (failure) {
      if (isAnswer(failure)) void reload()
      throw failure
    }
  }

  /** What an answer has changed, unless another role, or nobody, is looking by now. */
  function change(userRoleId: string, changed: (day: Day) => Partial<Day>) {
    if (day.value && userRole.id === userRoleId) day.value = { ...day.value, ...changed(day.value) }
  }

  return {
    record,

    /** Gives the level that the role has reached by it, with what that brings, if it is a new one. */
    async claim(task: Task) {
      const { id: userRoleId } = userRole
      const before = day.value?.role.level ?? 0
      const { data } = await ask(taskApi.receiveAward({ id: task.id, userRoleId }))
      change(userRoleId, ({ tasks }) => ({
        tasks: tasks.map(other => (other.id === task.id ? { ...task, ...data } : other)),
      }))
      const { updateUserRoleLevel, newLevel: level, cardName, cardIcon } = data
      return updateUserRoleLevel && level > before ? { level, cardName, cardIcon } : undefined
    },

    async openBox({ id }: TaskBox) {
      const { id: userRoleId } = userRole
      const { data } = await ask(taskApi.openTaskBox({ id, userRoleId }))
      change(userRoleId, () => ({ boxes: data?.dataList ?? [] }))
    },
  }
}
