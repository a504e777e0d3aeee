import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { globalData } from '@/base/global-data'
import { pages } from '@/host/pages'
import { navigateToH5 } from './hosted-pages'

const opened = vi.spyOn(pages, 'open').mockResolvedValue()
beforeEach(() => {
  setActivePinia(createPinia())
  globalData.loginUserInfo = { userAuth: 'secret', userId: 'u1', isVisit: 0 }
})

const addressFor = (page: Parameters<typeof navigateToH5>[0]) => {
  navigateToH5(page)
  return new URL(((opened.mock.lastCall as unknown[])[1] as { url: string }).url, 'https://own.invalid')
}

it('gives hosted pages the login, with the caller’s own parameters in their places', () => {
  const { searchParams } = addressFor({ redirect: '/my-ai?a=1&b=2', extraParams: { userId: 'other', from: '聊天' } })
  expect([...searchParams.keys()].slice(3)).toEqual(['token', 'env', 'redirect', 'userId', 'userRoleId', 'from'])
  expect(Object.fromEntries(searchParams)).toMatchObject({
    token: 'secret',
    userId: 'other',
    redirect: '/my-ai?a=1&b=2',
  })
})

it.each(['https://elsewhere.example', '//elsewhere.example'])('keeps the login from %s', baseUrl =>
  expect(addressFor({ redirect: '/', baseUrl }).searchParams.get('token')).toBe(''),
)
