import { shallowRef } from 'vue'
import type { NewbieReward } from '@/api/records/newbie'
import type { UserRole } from '@/api/records/role'
import { createPrompt } from '@/core/prompts/prompt'
import { isTabPage } from '@/core/routes'

type Adventure = NonNullable<NewbieReward['popInfo']>

const isPlanetHome = (route: string) => route === 'pages/star/star-home'

export const newRole = createPrompt<{ role: Partial<UserRole> }>()
export const newcomersGuide = createPrompt({ turn: 'welcome', fits: isTabPage, waits: true })
export const newbieGift = createPrompt<{ reward: NewbieReward['rewardConfig'] }>({
  turn: 'welcome',
  fits: isPlanetHome,
  waits: true,
})
/** The parcel is on its way or open, or the card that follows it: whatever shows newcomers about comes after them. */
export const isWelcoming = shallowRef(false)
export const adventurePrompt = createPrompt<{ adventure: Adventure }, 'submit' | 'close'>({
  turn: 'welcome',
  fits: isPlanetHome,
})

/** Presents a role on the page in front; resolves when the user has seen it. */
export const showStarNewRoleModal = (role: Partial<UserRole>) => newRole.raise({ role })
/** Shows a newcomer the way to the first tasks. */
export const showStarNewbeeModal = () => newcomersGuide.raise({})
/** Undefined when the page was left before it could show. */
export const showAdventureModal = (adventure: Adventure) => adventurePrompt.raise({ adventure })
