import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { DAY } from '@/base/durations'
import { enterFront } from '@/core/prompts/prompt'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { offerAdventure } from './adventure'
import { adventurePrompt } from './dialogs'

const adventure = { isPop: 1, adventureId: '7', content: '', imageUrl: '' } as const

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 22, 12) })
  useUserStore().setUser({ id: 'u1', newBieSwitch: 1 })
  enterFront({ route: 'pages/star/star-home' })
  return () => void vi.useRealTimers()
})

it('keeps adventures from newcomers on their first day, and reports each one that was seen', async () => {
  vi.spyOn(userApi, 'queryNewbieReward').mockResolvedValue({ data: { popInfo: adventure } } as never)
  const report = vi.spyOn(userApi, 'finishPop').mockResolvedValue({} as never)
  const offer = async (answer?: 'close') => {
    const offered = offerAdventure()
    await vi.advanceTimersByTimeAsync(200)
    const { isOpen } = adventurePrompt.state
    adventurePrompt.end(answer)
    await offered
    return isOpen
  }
  useUserMarks().setNewbieFinishMark()
  expect(await offer('close')).toBe(false)
  vi.setSystemTime(Date.now() + DAY)
  expect(await offer()).toBe(true) // the page was left
  expect(report).not.toHaveBeenCalled()
  expect(await offer('close')).toBe(true)
  expect(report).toHaveBeenCalledWith({ adventureId: '7' })
})
