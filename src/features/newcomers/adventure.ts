import { userApi } from '@/api'
import { paddedDay } from '@/base/dates'
import { timeout } from '@/base/timing'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { adventurePrompt, showAdventureModal } from './dialogs'

const SETTLED = 0.15

/** Asks the back end for a small adventure, and tells it when it waits. */
async function showWaitingAdventure() {
  const adventure = (await userApi.queryNewbieReward()).data?.popInfo
  if (!adventure?.isPop) return
  const isSeen = await showAdventureModal(adventure)
  if (isSeen) await userApi.finishPop({ adventureId: adventure.adventureId })
}

let isOffering = false

/** Newcomers have their first day without one. */
export async function offerAdventure() {
  if (isOffering) return
  isOffering = true
  try {
    await timeout(SETTLED)
    const isFirstDay = useUserStore().user.newBieSwitch === 1 && useUserMarks().getNewbieFinishMark() >= paddedDay()
    if (adventurePrompt.hasPage() && !isFirstDay) await showWaitingAdventure()
  } finally {
    isOffering = false
  }
}
