import { post } from '../operation'
import type { Achievement, AchievementCategory, AchievementReward, AchievementStats } from '../records/achievement'
import type { Page } from '../records/common'

export const achievementRows = {
  getAchievementTab: post('/v1/achievement/category/list', '', { open: true }).reply<AchievementCategory[]>(),
  getAchievementStats: post('/v1/achievement/user-stats').reply<AchievementStats>(),
  getAchievementList: post('/v1/achievement/list', 'categoryCode as:userRoleId pageNum pageSize').reply<
    Page<Achievement>
  >(),
  getAchievementDetail: post('/v1/achievement/detail', 'achievementId').reply<Achievement>(),
  getAchievementItem: post('/v1/achievement/claim', 'achievementId').reply<{ rewards: AchievementReward[] }>(),
  getAchievementAll: post('/v1/achievement/claim-all').reply<{ rewards: AchievementReward[] }>(),
  getUnclaimedCount: post('/v1/achievement/unclaimedCount'),
  achievementEvent: post('/v1/achievement/event/report', 'event as?:userRoleId'),
}
