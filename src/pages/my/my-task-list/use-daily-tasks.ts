import { computed, reactive, toRefs } from 'vue'
import { taskApi, userApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import type { Task, TaskBox } from '@/api/records/task'
import type { UserRole } from '@/api/records/role'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

const DAILY = 2
export const DUE = 2

/** What the current role can do today, what it has won by it, and its score. */
export function useDailyTasks() {
  const { userRole } = useUserStore()
  const redDots = useRedDotStore()
  const day = reactive({
    tasks: [] as Task[],
    boxes: [] as TaskBox[],
    role: {} as Partial<UserRole>,
    isLoaded: false,
    hasFailed: false,
  })
  let asked = 0

  /** All of it or nothing: what is shown always belongs together. */
  async function load() {
    const turn = ++asked
    const userRoleId = userRole.id
    try {
      const [tasks, boxes, role] = await Promise.all([
        taskApi.getMyTaskList({ type: DAILY, userRoleId, newVersion: true }),
        taskApi.getMyTaskBox({ userRoleId }),
        userApi.queryUserRoleBaseInfo({ id: userRoleId }),
      ])
      if (turn !== asked) return
      Object.assign(day, {
        tasks: tasks.data?.dataList ?? [],
        boxes: boxes.data?.dataList ?? [],
        role: role.data ?? {},
        isLoaded: true,
        hasFailed: false,
      })
      const due = (entries: { status: number }[]) => entries.filter(({ status }) => status === DUE).length
      redDots.$patch({ everyTask: due(day.tasks), everyActive: due(day.boxes) })
    } catch {
      if (turn === asked) day.hasFailed = !day.isLoaded
    }
  }

  /** Who is refused sees what has changed meanwhile, such as the day. After a lost answer the next tap gets it. */
  async function ask<Reply>(request: Promise<Reply>) {
    try {
      return await request
    } catch (failure) {
      if (isAnswer(failure)) void load()
      throw failure
    }
  }

  return {
    ...toRefs(day),
    score: computed(() => day.role.userTodayActivityNum ?? 0),
    load,

    /** Gives the level that the role has reached by it, with what that brings, if it is a new one. */
    async claim(task: Task) {
      const before = day.role.level ?? 0
      const { data } = await ask(taskApi.receiveAward({ id: task.id, userRoleId: userRole.id }))
      day.tasks = day.tasks.map(other => (other.id === task.id ? { ...task, ...data } : other))
      const { updateUserRoleLevel, newLevel: level, cardName, cardIcon } = data
      return updateUserRoleLevel && level > before ? { level, cardName, cardIcon } : undefined
    },

    async openBox({ id }: TaskBox) {
      const { data } = await ask(taskApi.openTaskBox({ id, userRoleId: userRole.id }))
      day.boxes = data?.dataList ?? []
    },
  }
}
