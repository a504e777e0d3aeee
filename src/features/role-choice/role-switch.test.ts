import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { commonApi, starApi, userApi } from '@/api'
import type { ChosenRole } from '@/api/records/role'
import { globalData } from '@/base/global-data'
import { ownKey } from '@/base/storage-keys'
import { pages } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { HOME_TAB } from '@/core/home-tab'
import { adoptAsker, ps } from '@/core/navigation'
import { switchToRole, switchToRoleWithAvatar } from './role-switch'

const DETAIL = 'pages/role/role-detail'
const HOME = `tab ${HOME_TAB}`
const reply = { code: 200, message: '', data: { id: 'u1', planet: { id: 'p1' } } as ChosenRole }
const done = { code: 200, message: '', data: null } as any

let stack: { id: number; route: string }[]
let moves: string[]
let lastId = 1
const choose = vi.spyOn(userApi, 'selectRole')
const newPlanet = vi.spyOn(starApi, 'queryNewPlanet')
const joinPlanet = vi.spyOn(starApi, 'selectPlant')
const reread = vi.spyOn(commonApi, 'syncUserInfoAggregate')

beforeEach(() => {
  setActivePinia(createPinia())
  stack = [{ id: 1, route: 'pages/chat/chat-home' }]
  moves = []
  vi.spyOn(pages, 'stack').mockImplementation(() => stack.map(page => ({ ...page, query: {} })))
  vi.spyOn(pages, 'open').mockImplementation(async route => {
    stack = [...stack, { id: ++lastId, route }]
    moves.push(`open ${route}`)
  })
  vi.spyOn(pages, 'back').mockImplementation(async (steps = 1) => {
    stack = stack.slice(0, -steps)
    moves.push(`back ${steps}`)
  })
  vi.spyOn(pages, 'switchTab').mockImplementation(async url => void moves.push(`tab ${url}`))
  vi.spyOn(pages, 'here').mockImplementation(() => {
    const { id } = stack.at(-1)!
    const isThere = () => stack.some(page => page.id === id)
    const ifThere =
      <Given extends unknown[]>(go: (...given: Given) => Promise<void>) =>
      async (...given: Given) =>
        void (isThere() && (await go(...given)))
    return {
      ...pages,
      isInFront: () => stack.at(-1)!.id === id,
      isBackInFront: async () => isThere(),
      back: ifThere(pages.back),
      switchTab: ifThere(pages.switchTab),
      backPast: vi.fn(),
      backTo: ifThere(id => pages.back(stack.length - 1 - stack.findIndex(page => page.id === id))),
    }
  })
  for (const request of [choose, newPlanet, joinPlanet, reread]) request.mockReset().mockResolvedValue(done)
  choose.mockResolvedValue(reply)
  ps.chooseRoleHolder.resolver?.(null)
})

/** A page asks for a role, and the user opens further pages above the chooser. */
async function ask(cb: 0 | 1 | 2, ...above: string[]) {
  const choice = ps.goToChooseRole({ cb })
  for (const route of above) await pages.open(route as 'pages/role/role-choose')
  moves = []
  return { choice }
}

describe('what waits for a role gets it and shows again', () => {
  it.each([
    ['picked in the chooser', 2, [], 'back 1', { id: 'r1' }, 0],
    ['picked on its own page', 2, [DETAIL], 'back 2', { id: 'r1' }, 0],
    ['taken on in the chooser', 1, [], 'back 1', reply, 1],
    ['taken on far above the chooser', 1, ['pages/role/role-apply-list', DETAIL], 'back 3', reply, 1],
  ] as const)('%s', async (_, cb, above, move, answer, requests) => {
    const { choice } = await ask(cb, ...above)
    await switchToRoleWithAvatar({ id: 'r1' })
    expect([await choice, moves, choose.mock.calls.length]).toEqual([answer, [move], requests])
  })
})

it.each([
  ['a pick', () => switchToRole({ id: 'r1' }), reply, ['back 2']],
  ['its end without one', () => ps.chooseRoleHolder.resolver!(null), null, []],
])('a chooser that a page has opened by itself answers it once: %s', async (_, end, answer, expected) => {
  const resolver = vi.fn()
  Object.assign(ps.chooseRoleHolder, { cb: 1, resolver })
  const asking = stack.at(-1)!.id
  await pages.open('pages/role/role-choose')
  adoptAsker(asking)
  const closing = ps.chooseRoleHolder.resolver!
  await pages.open(DETAIL, { roleId: 'r1' })
  moves = []
  await end()
  closing(null)
  await vi.waitFor(() => expect(resolver.mock.calls).toEqual([[answer]]))
  expect([moves, ps.chooseRoleHolder]).toEqual([expected, { cb: 0, resolver: null }])
})

it.each([
  ['has come', ['u2', 'u1']],
  ['comes late', ['u1', 'u2']],
])('plays the role picked last, though the answer for an older one %s', async (_, order) => {
  const { choice } = await ask(1)
  const answers: Record<string, () => void> = {}
  choose.mockImplementation(
    ({ roleId }) =>
      new Promise(resolve => {
        answers[String(roleId)] = () => resolve({ ...reply, data: { ...reply.data, id: String(roleId) } })
      }),
  )
  const [older, newer] = ['u1', 'u2'].map(id => switchToRole({ id }))
  older!.catch(() => {})
  for (const id of order) {
    answers[id]!()
    await new Promise(done => setTimeout(done))
  }
  await newer
  expect([(await choice).data.id, moves, reread.mock.calls.length]).toEqual(['u2', ['back 1'], 1])
})

it('shows who is played when the role picked last is refused: it may be the one picked before', async () => {
  useUserStore().setUserRole({ id: 'u0' })
  choose.mockResolvedValueOnce(reply).mockRejectedValueOnce({ code: 1001, message: '最多同时扮演20个角色', data: null })
  const picks = ['r1', 'r2'].map(id => switchToRole({ id }))
  expect((await Promise.allSettled(picks)).map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect([moves, reread.mock.calls.length]).toEqual([[], 1])
})

it('keeps who asks now waiting when an earlier chooser closes', async () => {
  const { choice: earlier } = await ask(1)
  const closing = ps.chooseRoleHolder.resolver!
  const { choice } = await ask(1)
  expect(await earlier).toBeNull()
  closing(null)
  await switchToRole({ id: 'r1' })
  expect(await choice).toEqual(reply)
})

it.each([
  ['nobody', 0, false, []],
  ['nobody who is asked for a role', 1, false, []],
  ['only a new user, who would have to choose again', 0, true, [HOME]],
] as const)('moves %s once the chooser is left', async (_, cb, configIsNew, expected) => {
  await ask(cb)
  choose.mockImplementation(async () => {
    await pages.back()
    await pages.open('pages/chat/chat-c2c', { sid: 's1' })
    moves = []
    return reply
  })
  await switchToRole({ id: 'r1' }, { configIsNew, configCloseable: configIsNew })
  expect(moves).toEqual(expected)
  expect(reread).toHaveBeenCalled()
})

describe('a step that fails', () => {
  it.each([
    ['the choice itself', choose, { rereads: 0, moves: [] }],
    ['the joining of the planet', joinPlanet, { rereads: 1, moves: [] }],
    ['the new planet, which nobody needs', newPlanet, { rereads: 1, moves: [HOME] }],
  ])('%s', async (_, request, expected) => {
    await ask(0)
    request.mockRejectedValueOnce({ code: 1001, message: '' })
    const outcome = await switchToRole({ id: 'r1' }).then(
      () => 'done',
      () => 'failed',
    )
    expect(outcome).toBe(expected.moves.length ? 'done' : 'failed')
    expect({ rereads: reread.mock.calls.length, moves }).toEqual(expected)
    await switchToRole({ id: 'r1' })
    expect(moves.at(-1)).toBe(HOME)
  })
})

it.each([
  [{ configIsNew: true }, false, 1, HOME],
  [{ configIsNew: true }, true, 1, 'open pages/guide/guide-social-card'],
  [{ configCloseable: true }, true, 0, 'open pages/guide/guide-social-card'], // found by an application
  [{ configIsNew: true, configCloseable: true }, false, 0, HOME],
  [{ configBack: true }, false, 0, 'back 1'],
] as const)('leads on with %j, and who is still new (%s) through the rest of the way in', async (...given) => {
  const [options, isNewUser, reports, move] = given
  reread.mockImplementation(async () => ((globalData.isNewUser = isNewUser), done))
  useUserStore().setUser({ id: '7' })
  storage.set(ownKey`${'7'}_guide_step_records`, [{ step: 0, stepNum: 1 }])
  const onOnboarded = vi.fn()
  await switchToRole({ id: 'r1' }, options, onOnboarded)
  expect([onOnboarded.mock.calls.length, moves]).toEqual([reports, [move]])
  // The tutorial is over for who has gone through it.
  expect(Boolean(storage.get(ownKey`${'7'}_guide_step_records`))).toBe(!reports)
})
