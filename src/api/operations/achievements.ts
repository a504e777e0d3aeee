import { post } from '../operation'
import type { Achievement, AchievementCategory, AchievementReward, AchievementStats } from '../records/achievement'
import type { Page } from '../records/common'

export const achievementRows = {
  getAchievementTab: post('/v1/achievement/category/list', '', { open: true }).reply<AchievementCategory[]>(),
  getAchievementStats: post('/v1/achievement/user-stats', '', { repeatable: true }).reply<AchievementStats>(),
  getAchievementList: post('/v1/achievement/list', 'categoryCode as:userRoleId pageNum pageSize', {
    repeatable: true,
  }).reply<Page<Achievement>>(),
  getAchievementDetail: post('/v1/achievement/detail', 'achievementId', { repeatable: true }).reply<Achievement>(),
  getAchievementItem: post('/v1/achievement/claim', 'achievementId').reply<{ rewards: AchievementReward[] }>(),
  getAchievementAll: post('/v1/achievement/claim-all').reply<{ rewards: AchievementReward[] }>(),
  getUnclaimedCount: post('/v1/achievement/unclaimedCount', '', { repeatable: true }),
  achievementEvent: post('/v1/achievement/event/report', 'event as?:userRoleId', { repeatable: true }),
}
