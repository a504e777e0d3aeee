import type { Flag } from './common'

export interface Achievement {
  id: string
  title: string
  description: string
  /** 0 in progress, 1 reached, 2 claimed. */
  status: number
  isHidden: Flag
  difficulty: number
  currentValue: number
  targetValue: number
  achievedAt: string
  rewards: AchievementReward[]
}

export interface AchievementReward {
  /** Anything but a title is achievement coins. */
  type: 'title' | (string & {})
  titleImage: string
  titleName: string
  name: string
  value: string
  amount: number
}

export interface AchievementCategory {
  categoryCode: string
  categoryName: string
  hasUnclaimed: Flag
}

export interface AchievementStats {
  achievementCoin: number
  collectProgress: { current: number; total: number }
}
