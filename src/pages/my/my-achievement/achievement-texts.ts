/*
 * Chooses the title, description and medal picture of an achievement; a hidden one keeps its title
 * and description back until it is claimed.
 */
import type { Achievement } from '@/api/records/achievement'

export const [IN_PROGRESS, REACHED, CLAIMED] = [0, 1, 2]

/** Who has not claimed a hidden one finds out nothing about it. */
export const isSecret = ({ isHidden, status }: Achievement) => Boolean(Number(isHidden)) && Number(status) !== CLAIMED

export const titleOf = (achievement: Achievement) => (isSecret(achievement) ? '隐藏成就' : achievement.title)
export const descriptionOf = (achievement: Achievement) =>
  isSecret(achievement) ? '隐藏成就，等待你自己探索~' : achievement.description

/**
 * Kept within 1 to 5: a difficulty of 9 gives medal 5, a missing or unreadable one gives 1.
 */
export const medalOf = ({ difficulty }: Achievement) =>
  `/static/achievement/achi_l${Math.min(5, Math.max(1, Number(difficulty) || 1))}.png`
