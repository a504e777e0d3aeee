import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { globalData } from '@/base/global-data'
import { pages } from '@/host/pages'
import { addRouterInterceptor, installPageAccessInterceptor } from './interceptors'

type Rule = (url: string) => boolean
const rules: Record<string, Rule> = {}

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  setActivePinia(createPinia())
  vi.spyOn(pages, 'intercept').mockImplementation((call, rule) => void (rules[call] = rule))
})
afterEach(() => void vi.useRealTimers())

describe('opening a page', () => {
  it.each([
    [
      'a repeated tap',
      [
        [0, '/a?x=1'],
        [999, 'a?x=1'],
        [1000, '/a?x=1'],
      ],
      [true, false, true],
    ],
    [
      'taps every 600 ms',
      [
        [0, 'a'],
        [600, 'a'],
        [1200, 'a'],
        [1800, 'a'],
      ],
      [true, false, true, false],
    ],
    [
      'another query',
      [
        [0, 'a?x=1'],
        [1, 'a?x=2'],
        [2, 'a?x=1'],
      ],
      [true, true, true],
    ],
  ] as [string, [number, string][], boolean[]][])('judges %s', (_, taps, opens) => {
    installPageAccessInterceptor()
    const results = taps.map(([at, url]) => {
      vi.setSystemTime(at)
      return rules.open!(url)
    })
    expect(results).toEqual(opens)
  })

  it('lets a page open again at once that was left meanwhile', () => {
    const stack = shallowRef([{ id: 1, route: 'list', query: {} }])
    vi.spyOn(pages, 'stack').mockImplementation(() => stack.value)
    installPageAccessInterceptor()
    expect(rules.open!('chat')).toBe(true)
    stack.value = [...stack.value, { id: 2, route: 'chat', query: {} }]
    expect(rules.open!('chat')).toBe(false)
    stack.value = stack.value.slice(0, 1)
    expect(rules.open!('chat')).toBe(true)
  })

  it.each([
    [100, 200, false],
    [151, 200, true],
    ['x', 200, true],
  ])('of an app version from %s to %s: %s', (minVersion, maxVersion, opens) => {
    globalData.systemInfo = { appVersionCode: '150' }
    installPageAccessInterceptor([{ pageUrl: '/pages/a', minVersion: minVersion as number, maxVersion }])
    expect(rules.open!('pages/a?id=1')).toBe(opens)
  })
})

it('leads a visitor who leaves the home tab to the login page, and on to that tab', () => {
  const opened = vi.spyOn(pages, 'open').mockResolvedValue()
  addRouterInterceptor()
  globalData.loginStatus = 1
  expect(rules.switchTab!('pages/star/star-home')).toBe(true)
  expect(rules.switchTab!('pages/my/my-home')).toBe(false)
  expect(opened).toHaveBeenCalledWith('pages/common/login', {
    fromUrl: 'pages/my/my-home',
    routeType: 'switchTab',
    force: false,
  })
  globalData.loginStatus = 2
  expect(rules.switchTab!('pages/my/my-home')).toBe(true)
})
