import { post, whole } from '../operation'

export const achievementRows = {
  getAchievementTab: post('/v1/achievement/category/list'),
  getAchievementStats: post('/v1/achievement/user-stats'),
  getAchievementList: post('/v1/achievement/list', whole('categoryCode', 'userRoleId', 'pageNum', 'pageSize')),
  getAchievementDetail: post('/v1/achievement/detail', whole('achievementId')),
  getAchievementItem: post('/v1/achievement/claim', whole('achievementId')),
  getAchievementAll: post('/v1/achievement/claim-all'),
  getUnclaimedCount: post('/v1/achievement/unclaimedCount'),
  achievementEvent: post('/v1/achievement/event/report', whole('event', 'userRoleId')),
}
