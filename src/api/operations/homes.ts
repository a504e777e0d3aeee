import { post } from '../operation'

export const homeRows = {
  getHomeInfo: post('/v1/house/secure/home', 'myUserRoleId userRoleId'),
  saveInviteHome: post('/v1/house/invite/secure/save', 'myUserRoleId userHouseId inviteUserRoleId').reply<{
    inviteId: string
  }>(),
  queryInviteHome: post('/v1/house/invite/secure/query', 'myUserRoleId inviteId').reply<{
    inviteStatus: number
  }>(),
  bindHouseProp: post('/v1/house/decoration/secure/useBagProp', 'myUserRoleId targetUserRoleId propId'),
}
