import type { NewbieDay, NewbieTask } from '@/api/records/task'

export const isDue = ({ status, rewardStatus }: NewbieTask) => status === 1 && !rewardStatus

export const hasDue = ({ isUnLock, taskList }: NewbieDay) => Boolean(isUnLock) && taskList.some(isDue)

/** The last day that has begun, counted from 1; 0 before the first. */
export function currentDay(days: NewbieDay[]) {
  const locked = days.find(({ isUnLock }) => !isUnLock)
  return locked ? locked.day - 1 : days.length
}

/** What is done on the days that have begun, of all there is. */
export function progressOf(days: NewbieDay[]) {
  const total = days.reduce((sum, { taskList }) => sum + taskList.length, 0)
  const finished = days
    .filter(({ isUnLock }) => isUnLock)
    .reduce((sum, { taskList }) => sum + taskList.filter(({ status }) => status === 1).length, 0)
  return { total, finished, percent: total ? Math.round((finished / total) * 100) : 0 }
}
