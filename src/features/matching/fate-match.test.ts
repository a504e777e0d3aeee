import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chatApi, kuolieApi } from '@/api'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { useUserMarks } from '@/stores/user-marks'
import { fateMatch, useMatchPrompt } from './fate-match'
import { closeShell, enterFront } from '@/core/prompts/prompt'
import { tellSignedOut } from '@/core/session'

const home = { route: 'pages/chat/chat-home' }
const role = { id: 'r2', userId: 'u2', roleName: '小青' }
const { matchObj, initMatchTimer, clearMatchTimer, awaitFirstMatch, onConfirmMatch, onCloseMatch } = useMatchPrompt()
const ask = vi.spyOn(chatApi, 'matchQueryV2')
const report = vi.spyOn(kuolieApi, 'saveMatchEvent')
vi.spyOn(chatApi, 'matchGetConfig').mockResolvedValue({ data: { floorTime: 10, ceilTime: 10 } } as never)

beforeEach(async () => {
  vi.useFakeTimers()
  ask.mockReset().mockResolvedValue({ data: role } as never)
  report.mockReset().mockResolvedValue({} as never)
  useUserStore().setUser({ id: 'u1' })
  useUserStore().setUserRole({ id: 'r1' })
  enterFront(home)
  await initMatchTimer()
})
afterEach(() => {
  tellSignedOut()
  closeShell(home)
  vi.useRealTimers()
})
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

it('asks again only once a match has been answered, and no more after a refusal', async () => {
  await wait(30)
  expect(ask).toHaveBeenCalledTimes(1)
  expect(fateMatch.state).toMatchObject({
    isOpen: true,
    shell: home,
    content: { targetUserRole: role, countdown: 999 },
  })
  expect(matchObj).toMatchObject({ showModal: false, targetUserRole: role })
  await wait(9)
  onCloseMatch()
  expect(matchObj.targetUserRole).toEqual({})
  ask.mockRejectedValue({ code: 1001 })
  await wait(9) // the pause begins with the answer
  expect(ask).toHaveBeenCalledTimes(1)
  await wait(30)
  expect(ask).toHaveBeenCalledTimes(2)
  await initMatchTimer() // the next login
  await wait(10)
  expect(ask).toHaveBeenCalledTimes(3)
})

it('proposes nobody once the teen mode has begun, not even who was found before', async () => {
  enterFront({ route: 'pages/my/my-child-model' })
  await wait(10)
  expect(fateMatch.state).toMatchObject({ isOpen: true, shell: undefined })
  useUserStore().setUser({ adolescentStatus: 1 })
  enterFront(home)
  await wait(30)
  expect(fateMatch.state.isOpen).toBe(false)
  expect(ask).toHaveBeenCalledTimes(1)
  useUserStore().setUser({ adolescentStatus: 0 })
})

it('waits for a first role, and shows nobody the match of another account', async () => {
  useUserStore().setUserRole({ id: '' })
  await wait(10)
  expect(ask).not.toHaveBeenCalled()
  useUserStore().setUserRole({ id: 'r1' })
  ask.mockImplementation(async () => {
    useUserStore().setUser({ id: 'u9' })
    return { data: role } as never
  })
  await wait(10)
  expect(ask).toHaveBeenCalledTimes(1)
  expect(fateMatch.state.isOpen).toBe(false)
})

it('offers a newcomer a first match a minute after it was promised, once, and at the next visit where it was missed', async () => {
  const { setPendingSimpleMatchMark } = useUserMarks()
  clearMatchTimer()
  awaitFirstMatch()
  await wait(90)
  expect(ask).not.toHaveBeenCalled() // no newcomer
  setPendingSimpleMatchMark(true)
  awaitFirstMatch()
  await wait(40)
  tellSignedOut()
  await wait(90)
  expect(ask).not.toHaveBeenCalled()
  awaitFirstMatch()
  await wait(40)
  awaitFirstMatch() // looked elsewhere, and came back
  await wait(20)
  expect(fateMatch.state).toMatchObject({ isOpen: true, content: { targetUserRole: role } })
  onCloseMatch()
  await wait(0)
  clearMatchTimer()
  awaitFirstMatch()
  await wait(90)
  expect(ask).toHaveBeenCalledTimes(1)
})

it('keeps a match that could not be accepted', async () => {
  const open = vi.fn()
  vi.spyOn(pages, 'here').mockReturnValue({ open } as never)
  const accept = vi.spyOn(chatApi, 'matchAccept').mockRejectedValueOnce({})
  await wait(10)
  await expect(onConfirmMatch()).rejects.toEqual({})
  expect(fateMatch.state.isOpen).toBe(true)
  expect(report).not.toHaveBeenCalled()
  accept.mockResolvedValue({ data: { id: 'q' } } as never)
  await Promise.all([onConfirmMatch(), onConfirmMatch()])
  expect([fateMatch.state.isOpen, accept.mock.calls.length]).toEqual([false, 2])
  expect(report).toHaveBeenCalledWith({ matchType: 1, eventKey: 'match_start_click' })
  expect(open).toHaveBeenCalledWith(
    'pages/chat/chat-c2c',
    expect.objectContaining({ sid: 'R2R-r1-r2', question: { id: 'q' }, hello: 1 }),
  )
})

it.each([
  [2, 'match_end_click'],
  [1, 'match_close_click'],
  [undefined, 'match_close_click'],
])('tells how a match was turned down: %s', async (reason, eventKey) => {
  await wait(10)
  onCloseMatch(reason)
  expect(fateMatch.state.isOpen).toBe(false)
  expect(report.mock.calls).toEqual([[{ matchType: 1, eventKey }]])
})
