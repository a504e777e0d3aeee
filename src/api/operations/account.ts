import { get } from '../operation'
import type { AccountState, UserInfo } from '../records/account'
import type { Flag, List } from '../records/common'
import type { GuideLine, UserGuide } from '../records/newbie'

export const accountRows = {
  getUserInfo: get('/v1/user/info').reply<UserInfo>(),
  queryIsNew: get('/v1/userBaseInfo/queryIsNew').reply<Flag>(),
  syncUserInfoAggregate: get('/v1/user/infoAggregate').reply<AccountState>(),
  queryGuideTalkList: get('/v1/userBaseInfo/queryTalkTermList').reply<List<GuideLine>>(),
  queryGuidePointList: get('/v1/userBaseInfo/queryGuideTalkList').reply<List<UserGuide>>(),
}
