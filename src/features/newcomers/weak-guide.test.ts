import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { session } from '@/api/session'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { useWeakGuide } from './weak-guide'

const key = 'FIRST_IMMERSION_V2'
const answer = (...dataList: unknown[]) =>
  vi.spyOn(userApi, 'queryWeakGuide').mockResolvedValue({ data: { dataList } } as never)
const report = vi.spyOn(userApi, 'reportWeakGuide').mockRejectedValue(new Error('offline'))
const getMyUserRoleId = () => 'role'
const guide = useWeakGuide(key, { getMyUserRoleId })

beforeEach(() => {
  storage.clear()
  vi.clearAllMocks()
  vi.spyOn(session, 'userId').mockReturnValue('user')
})

it('shows a hint to one caller, once, also when the back end can’t be told', async () => {
  const query = answer({ guideKey: 'FIRST_ALBUM', guided: 1 }, { guideKey: key, guided: 0 })
  expect(await Promise.all([guide.tryTrigger(), guide.tryTrigger()])).toEqual([true, false])
  expect(await guide.tryTrigger()).toBe(false)
  expect(query).toHaveBeenCalledOnce()
  expect(report.mock.calls).toEqual([[{ guideList: [{ guideKey: key, guided: 1 }], myUserRoleId: 'role' }]])
})

it.each([
  ['seen on another device', { guideKey: key, guided: '1' }, 1],
  ['neither yes nor no', { guideKey: key, guided: 2 }, null],
  ['nothing about it', { guideKey: 'FIRST_ALBUM', guided: 0 }, null],
])('shows none when the back end says %s', async (_, state, guided) => {
  answer(state)
  expect(await guide.tryTrigger()).toBe(false)
  expect(await guide.queryGuided()).toBe(guided)
  expect(report).not.toHaveBeenCalled()
})

it('counts as seen where an older version has noted it, and goes on telling the back end until it knows', async () => {
  const query = answer({ guideKey: key, guided: 0 })
  const old = ownKey`old_${'me'}`
  const guide = useWeakGuide(key, { getMyUserRoleId, legacyStorageKey: old })
  storage.set(old, true)
  expect(await guide.tryTrigger()).toBe(false)
  report.mockResolvedValueOnce({} as never)
  expect(await guide.tryTrigger()).toBe(false)
  expect([storage.get(old), report.mock.calls.length, query.mock.calls.length]).toEqual(['', 2, 0])
})

it('keeps a "not yet" where it is asked to, until the hint is shown', async () => {
  const query = answer({ guideKey: key, guided: 0 })
  const guide = useWeakGuide(key, { getMyUserRoleId, cacheZero: true })
  expect([await guide.queryGuided(), await guide.queryGuided()]).toEqual([0, 0])
  expect([await guide.tryTrigger(), await guide.tryTrigger()]).toEqual([true, false])
  expect(query).toHaveBeenCalledOnce()
})
