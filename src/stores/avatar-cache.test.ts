import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import type { WornItems } from '@/api/records/role'
import { MINUTE } from '@/base/durations'
import { DeletionStatus, ItemType } from '@/base/enums'
import { createAvatarCache, type WornItemsRecord } from './avatar-cache'

const requests: { at: number; ids: string[] }[] = []
let answer: (ids: string[]) => WornItemsRecord[]
let cache: ReturnType<typeof createAvatarCache>

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  requests.length = 0
  answer = ids => ids.map(userRoleId => ({ userRoleId, roleHeadIcon: `${userRoleId}.png?v=1`, titleName: '剑客' }))
  vi.spyOn(userApi, 'getUserUsingItemList').mockImplementation(async ({ userRoleIds }) => {
    requests.push({ at: Date.now(), ids: userRoleIds as string[] })
    return { code: 200, message: '', data: { dataList: answer(userRoleIds as string[]) as WornItems[] } }
  })
  cache = createAvatarCache()
})
afterEach(() => void vi.useRealTimers())

describe('avatar cache', () => {
  it('gathers what views ask for into one request after 5 s', async () => {
    expect(cache.getUserAvatarInfo('a')).toBeNull()
    await vi.advanceTimersByTimeAsync(4000)
    expect(cache.getUserAvatarInfo('a')).toBeNull()
    cache.getUserAvatarInfo('b')
    await vi.advanceTimersByTimeAsync(1000)
    expect(requests).toEqual([{ at: 5000, ids: ['a', 'b'] }])
    expect(cache.getUserAvatarInfo('a')).toMatchObject({ avatar: 'a.png', titleName: '剑客', chatBubble: 'default' })
    await vi.advanceTimersByTimeAsync(10_000)
    expect(requests).toHaveLength(1)
  })

  it('serves a stale entry while it is refreshed', async () => {
    cache.updateUserAvatarCache({ userRoleId: 'a', roleName: '旧名', titleName: '' })
    await vi.advanceTimersByTimeAsync(30 * MINUTE)
    cache.getUserAvatarInfo('a')
    await vi.advanceTimersByTimeAsync(5001)
    expect(requests).toEqual([])
    expect(cache.getUserAvatarInfo('a')).toMatchObject({ nickname: '旧名' })
    await vi.advanceTimersByTimeAsync(5000)
    expect(requests).toHaveLength(1)
  })

  it('asks for 250 roles in three requests, 200 ms apart, and goes on after a failed one', async () => {
    answer = ids => {
      if (requests.length === 1) throw new Error('offline')
      return ids.filter(id => id !== 'r249').map(userRoleId => ({ userRoleId }))
    }
    const ids = Array.from({ length: 250 }, (_, index) => `r${index}`)
    ids.forEach(id => cache.getUserAvatarInfo(id))
    await vi.advanceTimersByTimeAsync(6000)
    expect(requests.map(({ at, ids }) => [at, ids.length])).toEqual([
      [5000, 100],
      [5200, 100],
      [5400, 50],
    ])
    expect(cache.scheduleRefreshUserAvatar('r0')).toBe(true)
    expect(cache.scheduleRefreshUserAvatar('r249')).toBe(false)
    cache.clearUserAvatarCache('r249')
    expect(cache.scheduleRefreshUserAvatar('r249')).toBe(true)
  })

  it('asks anew for whose chat opens, though an older question has no answer yet', async () => {
    void cache.refreshAvatarBatch(['a'])
    await cache.refreshAvatarBatch(['a'], true)
    expect(requests).toHaveLength(2)
  })

  it('keeps a title that a list leaves out, and clears one that it gives as empty', () => {
    cache.updateUserAvatarCache({ userRoleId: 'a', titleName: '剑客' })
    cache.updateUserAvatarCache({ userRoleId: 'a', roleName: '阿青' })
    expect(cache.getUserAvatarInfo('a')).toMatchObject({ nickname: '阿青', titleName: '剑客' })
    cache.updateUserAvatarCache({ userRoleId: 'a', titleName: '' })
    expect(cache.getUserAvatarInfo('a')).toMatchObject({ titleName: '' })
  })

  it('never brings a deleted role back', () => {
    cache.updateUserAvatarCache({ userRoleId: 'a', deletionStatus: DeletionStatus.DELETING_DONE, titleName: '' })
    const gone = cache.getUserAvatarInfo('a')
    cache.updateUserAvatarCache({ userRoleId: 'a', roleName: '阿青' })
    cache.updateAvatarFrameCache('a', ItemType.AVATAR_FRAME, 'gold.png')
    cache.updateUserTitleCache('a', '剑客')
    expect(cache.getUserAvatarInfo('a')).toEqual(gone)
  })

  it('asks for nothing more after the sign-out', async () => {
    cache.getUserAvatarInfo('a')
    cache.resetAvatarCache()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(requests).toEqual([])
  })
})
