/*
 * Answers the calls of a new user's first steps: the opening and its play, the choice of
 * interests, the roles recommended from it, the hints already shown and the welcome parcel.
 * Interests are kept per account and hints per role. What is saved as interests is read again at
 * the next recommendation, so a changed choice shows at once.
 */
import { newbieRows } from '@/api/operations/newbie'
import { ResultCode } from '@/base/enums'
import { flag, pageOf, text, texts } from '../arguments'
import { catalogueRoles } from '../roles/catalogue'
import type { Call } from '../handler'
import { answer, Refusal } from '../handler'
import { saveUsageEvent } from '../reports/usage-events'
import { likedBy, offeredInterests, saveInterests } from './interests'
import { openingPlay, openingSteps } from './opening'
import { giveNewbieReward, newbieReward } from './reward'

/** Playing oneself comes first, then roles from works that the user likes, then what most people play. */
function recommendedRoles(args: { pageNum?: unknown; pageSize?: unknown }, { database, caller }: Call) {
  const roles = catalogueRoles(database, { viewer: caller?.id }, 'roles.type = 1 and ifnull(userRoles.isHide, 0) = 0')
  const isLiked = likedBy(database, caller?.id)
  // The sort is stable: within a rank the roles keep the order in which the catalogue gave them.
  const rank = (role: (typeof roles)[number]) => (role.isNamedMyself ? 0 : isLiked(role) ? 1 : 2)
  return pageOf(
    roles.sort((one, other) => rank(one) - rank(other)),
    args,
  )
}

export const newbie = answer(newbieRows, {
  getOpeningSteps: () => openingSteps,
  getScript: () => [openingPlay],
  /** Whoever comes back goes on where he was. */
  nodeConfig: () => ({ nodeSteps: openingSteps.map(({ stepNum }) => stepNum).join() }),
  userSaveEvent: ({ event, ...details }, call) => saveUsageEvent(call, text(event, 100), details),

  getIpConfig: (_, { database }) => ({ newbieIpConfigList: offeredInterests(database) }),
  saveInterestIp: ({ configList }, { database, account }) => saveInterests(database, account.id, configList),

  recommendRoles: recommendedRoles,
  queryRecommendTabRoleList: recommendedRoles,

  // Answers for each key asked about, in the order asked; a key without a row counts as not yet
  // guided.
  queryWeakGuide({ guideKeys }, { database, roleId }) {
    const seen = new Set(
      database
        .all<{ guideKey: string }>('select guideKey from seenGuides where ownerId = ?', roleId)
        .map(({ guideKey }) => guideKey),
    )
    return { dataList: texts(guideKeys).map(guideKey => ({ guideKey, guided: flag(seen.has(guideKey)) })) }
  },

  reportWeakGuide({ guideList }, { database, roleId }) {
    // Anything but a list counts as empty, and entries after the fiftieth are passed over.
    const guides = Array.isArray(guideList) ? guideList.slice(0, 50) : []
    for (const guide of guides) {
      const guideKey = text(guide?.guideKey, 50)
      // Reporting a hint twice changes nothing, and reporting it as not guided forgets it, so that
      // it can be shown again.
      if (flag(guide?.guided)) database.run('insert or ignore into seenGuides values (?, ?)', roleId, guideKey)
      else database.run('delete from seenGuides where ownerId = ? and guideKey = ?', roleId, guideKey)
    }
  },

  queryNewbieReward: (_, { account, database }) => ({
    receivedReward: Boolean(account.newbieRewardAt),
    rewardConfig: newbieReward(database),
    popInfo: null,
  }),

  grantReward(_, { account, database }) {
    if (account.isVisit) throw new Refusal('请先登录', ResultCode.NO_SUPPORT_VISIT)
    // The claim itself tells whether the parcel was already given; a look at newbieRewardAt
    // beforehand would leave room for two calls at once.
    if (!giveNewbieReward(database, account.id)) throw new Refusal('新手礼包已经领取过了')
  },
})
