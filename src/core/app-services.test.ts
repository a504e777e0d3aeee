import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { globalData } from '@/base/global-data'
import { events } from '@/host/events'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { getCollectionDisplayCover } from './collection-covers'
import { navigateToH5 } from './hosted-pages'
import { ps } from './navigation'

const opened = vi.spyOn(pages, 'open').mockResolvedValue()

beforeEach(() => {
  setActivePinia(createPinia())
  opened.mockClear()
})

describe('hosted pages', () => {
  const addressFor = (page: Parameters<typeof navigateToH5>[0]) => {
    navigateToH5(page)
    return new URL(((opened.mock.lastCall as unknown[])[1] as { url: string }).url, 'https://own.invalid')
  }
  beforeEach(() => void (globalData.loginUserInfo = { userAuth: 'secret', userId: 'u1', isVisit: 0 }))

  it('get the login, with the caller’s own parameters in their places', () => {
    const { searchParams } = addressFor({ redirect: '/my-ai?a=1&b=2', extraParams: { userId: 'other', from: '聊天' } })
    expect([...searchParams.keys()].slice(3)).toEqual(['token', 'env', 'redirect', 'userId', 'userRoleId', 'from'])
    expect(Object.fromEntries(searchParams)).toMatchObject({
      token: 'secret',
      userId: 'other',
      redirect: '/my-ai?a=1&b=2',
    })
  })

  it.each(['https://elsewhere.example', '//elsewhere.example'])('keep the login from %s', baseUrl =>
    expect(addressFor({ redirect: '/', baseUrl }).searchParams.get('token')).toBe(''),
  )
})

it('leads visitors to the login page instead of a chat', () => {
  const asked = vi.fn()
  events.on('NO_LOGIN', asked)
  ps.gotoChatDetail('pages/chat/chat-c2c', { sid: '1' })
  expect([opened.mock.calls.length, asked.mock.calls.length]).toEqual([0, 1])
  useUserStore().setUser({ isVisit: 0 })
  ps.gotoChatDetail('pages/chat/chat-c2c', { sid: '1' })
  expect([opened.mock.calls.length, asked.mock.calls.length]).toEqual([1, 1])
})

it('hands a chosen role to the page that asked, and is ready for the next one', async () => {
  const choice = ps.goToChooseRole({ cb: 2, onlyMyRoles: true })
  expect(ps.chooseRoleHolder.cb).toBe(2)
  ps.chooseRoleHolder.resolver!({ id: 'r1' })
  expect(await choice).toEqual({ id: 'r1' })
  expect(ps.chooseRoleHolder).toEqual({ cb: 0, resolver: null })
})

it.each([
  [{ coverImage: 'a.png', imageAuditStatus: 1, defaultImgIndex: 3 }, false, '/static/my/heji/heji_cover_3.png'],
  [{ coverImage: 'a.png', imageAuditStatus: 1 }, true, 'a.png'],
  [{ coverImage: 'a.png', imageAuditStatus: '3', defaultImgIndex: 9 }, true, '/static/my/heji/heji_cover_0.png'],
  [{ coverImg: 'b.png' }, false, 'b.png'],
  [{}, true, '/static/my/heji/heji_cover_0.png'],
])('shows of %j to the owner: %s', (collection, isOwner, cover) =>
  expect(getCollectionDisplayCover(collection, isOwner)).toBe(cover),
)
