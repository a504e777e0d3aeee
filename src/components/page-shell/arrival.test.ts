import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { userApi } from '@/api'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { offerAdventure, offerTeenMode } from './arrival'

const DAY = 86_400_000
const shell = {
  isInFront: ref(true),
  showTeenMode: vi.fn(async () => {}),
  showAdventure: vi.fn<Parameters<typeof offerAdventure>[0]['showAdventure']>(),
}
const adventure = { isPop: 1, adventureId: '7', content: '', imageUrl: '' } as const

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 22, 12) })
  vi.clearAllMocks()
  localStorage.clear()
  shell.isInFront.value = true
  useUserStore().setUser({ id: 'u1', adolescentStatus: 0, isAdult: null, newBieSwitch: 0 })
  return () => void vi.useRealTimers()
})

const after = async (work: Promise<unknown>) => {
  await vi.advanceTimersByTimeAsync(200)
  await work
}

it('points to the teen mode once a day', async () => {
  const shown = []
  for (const pause of [0, 1000, DAY]) {
    vi.setSystemTime(Date.now() + pause)
    await after(offerTeenMode(shell))
    shown.push(shell.showTeenMode.mock.calls.length)
  }
  expect(shown).toEqual([1, 1, 2])
})

it.each([
  ['who is in it', () => useUserStore().setUser({ adolescentStatus: 1 })],
  ['known to be adult', () => useUserStore().setUser({ isAdult: true })],
  ['signed out', () => useUserStore().setUser({ id: '' })],
  ['who has gone on to another page', () => void (shell.isInFront.value = false)],
  [
    'who is still shown around',
    () => {
      useUserStore().setUser({ newBieSwitch: 1 })
      useUserMarks().setUserInfoGuideMark(true)
    },
  ],
])('does not point to the teen mode for somebody %s', async (_, change) => {
  change()
  await after(offerTeenMode(shell))
  expect(shell.showTeenMode).not.toHaveBeenCalled()
})

it('keeps adventures from newcomers on their first day, and reports each one that was shown', async () => {
  vi.spyOn(userApi, 'queryNewbieReward').mockResolvedValue({ data: { popInfo: adventure } } as never)
  const report = vi.spyOn(userApi, 'finishPop').mockResolvedValue({} as never)
  useUserStore().setUser({ newBieSwitch: 1 })
  useUserMarks().setNewbieFinishMark()
  await after(offerAdventure(shell))
  expect(shell.showAdventure).not.toHaveBeenCalled()
  vi.setSystemTime(Date.now() + DAY)
  shell.showAdventure.mockResolvedValueOnce(undefined) // the page was left
  await after(offerAdventure(shell))
  expect(report).not.toHaveBeenCalled()
  shell.showAdventure.mockResolvedValue('close')
  await after(offerAdventure(shell))
  expect(shell.showAdventure).toHaveBeenCalledWith(adventure)
  expect(report).toHaveBeenCalledWith({ adventureId: '7' })
})
