import { post } from '../operation'
import type { Achievement, AchievementCategory, AchievementReward, AchievementStats } from '../records/achievement'
import type { Flag, Page } from '../records/common'

/** Achievements are those of a played role: every question says whose. */
const fill = { userRoleId: 'role' } as const
const repeatable = true

export const achievementRows = {
  getAchievementTab: post('/v1/achievement/category/list', '', { fill, repeatable }).reply<AchievementCategory[]>(),
  getAchievementStats: post('/v1/achievement/user-stats', '', { fill, repeatable }).reply<AchievementStats>(),
  getAchievementList: post('/v1/achievement/list', 'categoryCode as:userRoleId pageNum pageSize', {
    repeatable,
  }).reply<Page<Achievement>>(),
  getAchievementDetail: post('/v1/achievement/detail', 'achievementId', { fill, repeatable }).reply<Achievement>(),
  getAchievementItem: post('/v1/achievement/claim', 'achievementId', { fill, insists: 'reward' }).reply<{
    rewards: AchievementReward[]
  }>(),
  getAchievementAll: post('/v1/achievement/claim-all', '', { fill, insists: 'reward' }).reply<{
    rewards: AchievementReward[]
  }>(),
  getUnclaimedCount: post('/v1/achievement/unclaimedCount', '', { fill, repeatable }).reply<{
    enabled: Flag
    hasUnclaimed: Flag
  }>(),
  achievementEvent: post('/v1/achievement/event/report', 'event as?:userRoleId', { repeatable }),
}
