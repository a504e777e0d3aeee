import { createModule } from './module'
import * as account from './methods/account'
import * as chat from './methods/chat'
import * as configuration from './methods/configuration'
import { selectPlant } from './methods/planet'
import { bindTitle } from './methods/title'
import { eventInfo } from './methods/usage-events'
import * as user from './methods/user'
import { accountRows } from './operations/account'
import { achievementRows } from './operations/achievements'
import { anniversaryRows } from './operations/anniversary'
import { apprenticeshipRows } from './operations/apprenticeship'
import { assistantRows } from './operations/assistant'
import { avatarRows } from './operations/avatars'
import { badgeRows } from './operations/badges'
import { bondRows } from './operations/bonds'
import { catalogueRows } from './operations/catalogue'
import { collectionRows } from './operations/collections'
import { declarationRows } from './operations/declarations'
import { emojiRows } from './operations/emoji'
import { exploreRows } from './operations/explore'
import { followRows } from './operations/follows'
import { friendRows } from './operations/friends'
import { giftRows } from './operations/gifts'
import { groupMemberRows } from './operations/group-members'
import { groupRows } from './operations/groups'
import { homeRows } from './operations/homes'
import { immersionRows } from './operations/immersion'
import { loginRows } from './operations/login'
import { matchingRows } from './operations/matching'
import { messageRows } from './operations/messages'
import { newbieRows } from './operations/newbie'
import { noticeRows } from './operations/notices'
import { paymentRows } from './operations/payments'
import { planetRows } from './operations/planets'
import { postRows } from './operations/posts'
import { profileRows } from './operations/profile'
import { rankingRows } from './operations/rankings'
import { redPacketRows } from './operations/red-packets'
import { reportRows } from './operations/reports'
import { roleApplicationRows } from './operations/role-applications'
import { rolePostRows } from './operations/role-posts'
import { scriptRows } from './operations/scripts'
import { shieldRows } from './operations/shield'
import { shopRows } from './operations/shop'
import { systemRows } from './operations/system'
import { taskRows } from './operations/tasks'
import { titleRows } from './operations/titles'
import { userRoleRows } from './operations/user-roles'
import { walletRows } from './operations/wallet'
import { wordGameRows } from './operations/word-game'

// Most methods are one row each; those of `methods/` do more and replace the row's own.

export const starApi = { ...createModule({ ...planetRows, ...postRows }), selectPlant }

export const commonApi = {
  ...createModule({
    ...loginRows,
    ...accountRows,
    ...systemRows,
    ...reportRows,
    ...rankingRows,
    ...noticeRows,
  }),
  ...account,
  ...configuration,
  eventInfo,
}

export const userApi = {
  ...createModule({
    ...catalogueRows,
    ...roleApplicationRows,
    ...userRoleRows,
    ...rolePostRows,
    ...collectionRows,
    ...profileRows,
    ...followRows,
    ...assistantRows,
    ...homeRows,
    ...bondRows,
    ...apprenticeshipRows,
    ...shopRows,
    ...giftRows,
    ...walletRows,
    ...newbieRows,
    ...achievementRows,
  }),
  ...user,
  selectRolewithheadimg: user.selectRole,
}

export const chatApi = {
  ...createModule({
    ...groupRows,
    ...groupMemberRows,
    ...friendRows,
    ...messageRows,
    ...redPacketRows,
    ...matchingRows,
    ...emojiRows,
  }),
  ...chat,
}

export const kuolieApi = createModule({ ...exploreRows, ...declarationRows })
export const taskApi = createModule({ ...taskRows, ...avatarRows })
export const paymentApi = createModule({ ...paymentRows, ...anniversaryRows })
export const gameApi = createModule(wordGameRows)
export const badgeApi = createModule(badgeRows)
export const titleApi = { ...createModule(titleRows), bindTitle }
export const immersionApi = createModule(immersionRows)
export const scriptApi = createModule(scriptRows)
export const shieldApi = createModule(shieldRows)
