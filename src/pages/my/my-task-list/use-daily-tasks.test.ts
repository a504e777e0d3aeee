import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { taskApi, userApi } from '@/api'
import { PAGE } from '@/host/page-stack'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import { DUE, useDailyTasks } from './use-daily-tasks'

enableAutoUnmount(afterEach)

const reply = (data: unknown) => ({ code: 200, message: '', data }) as any
const [liked, read] = [
  { id: 'liked', status: DUE },
  { id: 'read', status: DUE },
] as any[]

function open() {
  let daily!: ReturnType<typeof useDailyTasks>
  const page = { isShown: true, listeners: { show: new Set(), hide: new Set() } }
  mount(
    { setup: () => void (daily = useDailyTasks()), render: () => null },
    { global: { provide: { [PAGE as symbol]: page } } },
  )
  return flushPromises().then(() => daily)
}

function signIn(id: string) {
  useUserStore().setUser({ id })
  useUserStore().setUserRole({ id: `role of ${id}` })
  return flushPromises()
}

it.each([
  ['counts a reward off for the role that has claimed it', 'u1', 1],
  ['counts nothing off for another one that has signed in before the answer', 'u2', 2],
])('%s', async (_, reader, left) => {
  await signIn('u1')
  vi.spyOn(taskApi, 'getMyTaskList').mockResolvedValue(reply({ dataList: [liked, read] }))
  vi.spyOn(taskApi, 'getMyTaskBox').mockResolvedValue(reply({ dataList: [] }))
  vi.spyOn(userApi, 'queryUserRoleBaseInfo').mockResolvedValue(reply({ level: 3 }))
  const daily = await open()
  expect(useRedDotStore().everyTask).toBe(2)

  let answer!: (reply: any) => void
  vi.spyOn(taskApi, 'receiveAward').mockReturnValue(new Promise(resolve => (answer = resolve)))
  const claim = daily.claim(liked)
  await signIn(reader)
  answer(reply({ status: 3 }))
  await claim
  await flushPromises()
  expect(useRedDotStore().everyTask).toBe(left)
})
