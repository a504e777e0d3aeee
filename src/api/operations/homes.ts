import { post } from '../operation'

export const homeRows = {
  getHomeInfo: post('/v1/house/secure/home', 'as:myUserRoleId to:userRoleId'),
  saveInviteHome: post('/v1/house/invite/secure/save', 'as:myUserRoleId userHouseId to:inviteUserRoleId').reply<{
    inviteId: string
  }>(),
  queryInviteHome: post('/v1/house/invite/secure/query', 'as:myUserRoleId inviteId').reply<{
    inviteStatus: number
  }>(),
  bindHouseProp: post('/v1/house/decoration/secure/useBagProp', 'as:myUserRoleId to:targetUserRoleId propId', {
    once: true,
  }),
}
