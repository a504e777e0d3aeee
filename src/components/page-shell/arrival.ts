import type { Ref } from 'vue'
import { userApi } from '@/api'
import type { NewbieReward } from '@/api/records/newbie'
import { paddedDay } from '@/base/dates'
import { timeout } from '@/base/timing'
import { storage } from '@/host/storage'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { track } from './use-page-tracker'

const SETTLED = 0.15

interface Shell {
  isInFront: Ref<boolean>
  showTeenMode: () => Promise<unknown>
  /** No answer: the page was left before it could show. */
  showAdventure: (adventure: NonNullable<NewbieReward['popInfo']>) => Promise<'submit' | 'close' | undefined>
}

/** The guided tour of a new user ends here. */
async function endTour(route: string) {
  const { getNewUserNextRouteMark, setNewUserNextRouteMark } = useUserMarks()
  if (getNewUserNextRouteMark()) return
  setNewUserNextRouteMark(true)
  await track('The_final_click', { url: route })
}

/** Once a day, for everybody who may be a minor; newcomers are first shown around. */
export async function offerTeenMode({ isInFront, showTeenMode }: Shell) {
  await timeout(SETTLED)
  const { id, adolescentStatus, isAdult, newBieSwitch } = useUserStore().user
  const isShownAround = newBieSwitch === 1 && useUserMarks().getUserInfoGuideMark()
  if (!isInFront.value || !id || adolescentStatus === 1 || isAdult || isShownAround) return
  const key = `TEEN_MODE_POPUP_${id}`
  const today = paddedDay().replaceAll('-', '')
  if (storage.get(key) === today) return
  storage.set(key, today)
  await showTeenMode()
}

export async function showWaitingAdventure({ showAdventure }: Pick<Shell, 'showAdventure'>) {
  const adventure = (await userApi.queryNewbieReward()).data?.popInfo
  if (!adventure?.isPop) return
  const isSeen = await showAdventure(adventure)
  if (isSeen) await userApi.finishPop({ adventureId: adventure.adventureId })
}

let isOfferingAdventure = false

/** Newcomers have their first day without one. */
export async function offerAdventure(shell: Shell) {
  if (isOfferingAdventure) return
  isOfferingAdventure = true
  try {
    await timeout(SETTLED)
    const isFirstDay = useUserStore().user.newBieSwitch === 1 && useUserMarks().getNewbieFinishMark() >= paddedDay()
    if (shell.isInFront.value && !isFirstDay) await showWaitingAdventure(shell)
  } finally {
    isOfferingAdventure = false
  }
}

/** What the app does when the user comes to a page, by route. */
const arrivals: Record<string, ((shell: Shell, route: string) => Promise<void>)[]> = {
  'pages/chat/chat-home': [(_, route) => endTour(route), offerTeenMode],
  'pages/star/star-home': [offerAdventure],
  'pages/kuolie/kuolie-match': [(_, route) => endTour(route)],
  'pages/star/star-post-detail': [(_, route) => endTour(route)],
  'pages/role/role-home': [(_, route) => endTour(route)],
}

/** None of it is worth a word when it fails. */
export const arrive = (route: string, shell: Shell) =>
  arrivals[route]?.forEach(act => void act(shell, route).catch(() => {}))
