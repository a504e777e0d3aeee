import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { timeout } from '@/base/timing'
import { events } from '@/host/events'
import { useUserStore } from '@/stores/user'
import CFollow from './c-follow.vue'

const answer = (code: number) => ({ code, message: '', data: null }) as never
const heard = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  useUserStore().setUserRole({ id: 'me' })
  events.on('followStatusChanged', heard)
  vi.spyOn(userApi, 'userRoleFollow').mockResolvedValue(answer(200))
  vi.spyOn(userApi, 'cancelFollow').mockResolvedValue(answer(200))
})
afterEach(() => events.off('followStatusChanged', heard))

const settle = () => new Promise(resolve => setTimeout(resolve))

it.each([
  ['关注', {}, '已关注', 'follow'],
  ['回关', { fansStatus: 1 }, '互相关注', 'follow'],
  ['已关注', { followStatus: 1 }, '关注', 'unfollow'],
  ['互相关注', { followStatus: 1, fansStatus: 1 }, '回关', 'unfollow'],
])('%s becomes the other way round', async (before, info, after, action) => {
  const unfollowConfirm = (unfollow: () => Promise<void>) => void unfollow()
  const button = mount(CFollow, { props: { uid: '7', info }, global: { provide: { unfollowConfirm } } })
  expect(button.text()).toBe(before)
  await button.trigger('click')
  await settle()
  expect(button.text()).toBe(after)
  expect(heard.mock.calls).toEqual([[{ userRoleId: '7', action, by: 'me' }]])
})

it('stays as it was after a refusal, and asks before it unfollows', async () => {
  vi.mocked(userApi.userRoleFollow).mockResolvedValueOnce(answer(1001)).mockRejectedValueOnce(new Error('Offline'))
  const button = mount(CFollow, { props: { uid: '7' } })
  for (let attempt = 0; attempt < 2; attempt++) {
    await button.trigger('click')
    await settle()
    expect(button.text()).toBe('关注')
    await timeout(0.5) // a tap that follows sooner doesn't count
  }
  expect(userApi.userRoleFollow).toHaveBeenCalledTimes(2)
  await button.setProps({ info: { followStatus: 1 } })
  await button.trigger('click')
  await settle()
  expect([button.emitted('unfollowConfirm')?.length, vi.mocked(userApi.cancelFollow).mock.calls.length]).toEqual([1, 0])
  expect(heard).not.toHaveBeenCalled()
})
