import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { pages } from '@/host/pages'
import { HOME_TAB } from '../home-tab'
import * as teenMode from '../teen-mode'
import { routeAfterLogin } from './open-login'

const moves: string[] = []

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  moves.length = 0
  vi.spyOn(pages, 'go').mockImplementation(async (kind, url) => void moves.push(`${kind} ${url}`))
  vi.spyOn(pages, 'enter').mockImplementation(async url => void moves.push(`enter ${url}`))
  vi.spyOn(teenMode, 'setChildState').mockResolvedValue(false)
})
afterEach(() => void vi.useRealTimers())

it.each([
  ['where the user wanted to go', 'pages/common/login', '/pages/a?x=1', 'redirectTo', ['redirectTo /pages/a?x=1']],
  ['home without a goal', 'pages/common/login', '', 'reLaunch', [`enter ${HOME_TAB}`]],
  ['home when the way is none of the app’s', 'pages/common/login', '/pages/a', 'constructor', [`enter ${HOME_TAB}`]],
  ['nowhere when the onboarding has begun', 'pages/role/role-detail', '/pages/a', 'redirectTo', []],
])('a login leads %s', async (_, route, fromUrl, routeType, expected) => {
  vi.spyOn(pages, 'stack').mockReturnValue([{ id: 1, route, query: {} }])
  routeAfterLogin({ fromUrl, routeType })
  await vi.runAllTimersAsync()
  expect(moves).toEqual(expected)
})
