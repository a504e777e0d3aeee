import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { events } from '@/host/events'
import { acceptGameInvite, refuseGameInvite } from './answer-game-invite'
import { gameInvite, useGameInvite } from './game-invite'
import { closeShell, enterFront } from '@/core/prompts/prompt'
import { tellSignedOut } from '@/core/session'

vi.mock('./answer-game-invite')
const chat = { route: 'pages/chat/chat-home' }
const { showGameInvite, onAcceptInvite, onRejectInvite, onCloseInvite } = useGameInvite()
const extraData = { messageId: 'm1', gameGroupId: 'g1', fromUserRoleId: '1', toUserRoleId: '2' }

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  enterFront(chat)
})
afterEach(() => {
  closeShell(chat)
  tellSignedOut()
  vi.useRealTimers()
})

const dissolve = (groupId: string) =>
  events.emit('TIM_GAME_MESSAGE_NSWC', { customMsgBusinessType: 5, meta: { groupId } } as never)

it.each<[string, () => unknown]>([
  ['accept', onAcceptInvite],
  ['reject', onRejectInvite],
  ['close', onCloseInvite],
  ['close', () => dissolve('g1')],
  ['close', () => void showGameInvite({})],
  ['timeout', () => vi.advanceTimersByTime(10_000)],
])('an invitation ends with "%s"', async (action, end) => {
  const invited = showGameInvite({ extraData })
  dissolve('another')
  await vi.advanceTimersByTimeAsync(9999)
  expect(gameInvite.state.isOpen).toBe(true)
  end()
  expect(await invited).toEqual({ action, extraData })
})

it('takes one answer, however often a finger taps while the card leaves', () => {
  void showGameInvite({ extraData })
  void onAcceptInvite()
  void onAcceptInvite()
  void onRejectInvite()
  expect(vi.mocked(acceptGameInvite).mock.calls).toEqual([[extraData]])
  expect(refuseGameInvite).not.toHaveBeenCalled()
})
