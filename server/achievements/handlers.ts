import { achievementRows } from '@/api/operations/achievements'
import { flag, pageOf, text } from '../arguments'
import { answer, Refusal } from '../handler'
import type { Merit } from '../tasks/merits'
import { count } from '../tasks/progress'
import { achievementsOf, categoriesOf, claim, statsOf, unclaimed } from './achievements'
import { catalogue } from './catalogue'

/** What happens on the device alone, so that it has to tell. Each counts once a day. */
const toldByDevice = new Map<string, Merit>([
  ['IM_MSG_IMAGE_POST', 'poster'],
  ['CHAT_BG_SETTING', 'chatBackground'],
  ['FRIEND_VISIT', 'visitFriend'],
])

/** They belong to a played role, like the titles that some of them bring. */
export const achievements = answer(achievementRows, {
  getAchievementTab: (_, { database, roleId }) => categoriesOf(database, roleId),
  getAchievementStats: (_, { database, roleId }) => statsOf(database, roleId),
  getAchievementList: ({ categoryCode, ...args }, { database, roleId }) =>
    pageOf(achievementsOf(database, roleId, text(categoryCode) || undefined), args),

  getAchievementDetail({ achievementId }, { database, roleId }) {
    const found = achievementsOf(database, roleId).find(({ id }) => id === text(achievementId))
    if (!found) throw new Refusal('没有这个成就')
    return found
  },

  getAchievementItem({ achievementId }, { database, roleId }) {
    const entry = catalogue.find(({ id }) => id === text(achievementId))
    if (!entry) throw new Refusal('没有这个成就')
    return claim(database, roleId, [entry])
  },
  getAchievementAll: (_, { database, roleId }) => claim(database, roleId, unclaimed(database, roleId)),

  getUnclaimedCount: (_, { database, roleId }) => ({
    enabled: 1,
    hasUnclaimed: flag(unclaimed(database, roleId).length > 0),
  }),

  achievementEvent({ event }, call) {
    const [roleId] = call.roleIds
    const merit = toldByDevice.get(text(event))
    if (!merit) throw new Refusal('没有这个事件')
    if (roleId) count(call, roleId, merit, '')
  },
})
