import { taskApi } from '@/api'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'

export const LESSONS_DONE = 3

/** The lessons in their groups. When all of them are done, nothing points to them any more. */
export async function readLessons() {
  const groups = (await taskApi.getTbTaskList()).data?.dataList ?? []
  if (groups.length && groups.every(({ groupStatus }) => groupStatus === LESSONS_DONE)) {
    useUserStore().setUser({ doneTbTask: 1 })
    useRedDotStore().$patch({ advanceTask: 0 })
  }
  return groups
}
