import { newbieRows } from '@/api/operations/newbie'
import { ResultCode } from '@/base/enums'
import { flag, pageOf, text, texts } from '../arguments'
import { catalogueRoles } from '../roles/catalogue'
import type { Call } from '../handler'
import { answer, Refusal } from '../handler'
import { giveNewbieReward, newbieReward } from './reward'

/** Playing oneself comes first, then what most people play. */
function recommendedRoles(args: { pageNum?: unknown; pageSize?: unknown }, { database, caller }: Call) {
  const roles = catalogueRoles(database, { viewer: caller?.id }, 'roles.type = 1 and ifnull(userRoles.isHide, 0) = 0')
  return pageOf([...roles.filter(role => role.isNamedMyself), ...roles.filter(role => !role.isNamedMyself)], args)
}

export const newbie = answer(newbieRows, {
  recommendRoles: recommendedRoles,
  queryRecommendTabRoleList: recommendedRoles,

  queryWeakGuide({ guideKeys }, { database, roleId }) {
    const seen = new Set(
      database
        .all<{ guideKey: string }>('select guideKey from seenGuides where ownerId = ?', roleId)
        .map(({ guideKey }) => guideKey),
    )
    return { dataList: texts(guideKeys).map(guideKey => ({ guideKey, guided: flag(seen.has(guideKey)) })) }
  },

  reportWeakGuide({ guideList }, { database, roleId }) {
    const guides = Array.isArray(guideList) ? guideList.slice(0, 50) : []
    for (const guide of guides) {
      const guideKey = text(guide?.guideKey, 50)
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
    if (!giveNewbieReward(database, account.id)) throw new Refusal('新手礼包已经领取过了')
  },
})
