import { get, post } from '../operation'
import type { Page } from '../records/common'
import type { ShieldedRole } from '../records/friend'

export const shieldRows = {
  getShieldList: get('/v1/shield/secure/shieldList', 'userRoleId pageNum pageSize keyword').reply<Page<ShieldedRole>>(),
  addShield: post('/v1/shield/secure/shield', 'userRoleId targetUserRoleId'),
  removeShield: post('/v1/shield/secure/unshield', 'userRoleId targetUserRoleId'),
  getShieldStatus: get('/v1/shield/secure/checkShieldStatus', 'userRoleId targetUserRoleId').reply<number>(),
  getNotViewList: get('/v1/shield/secure/notViewList', 'userRoleId pageNum pageSize keyword').reply<
    Page<ShieldedRole>
  >(),
  addNotView: post('/v1/shield/secure/notView', 'userRoleId targetUserRoleId'),
  removeNotView: post('/v1/shield/secure/unnotView', 'userRoleId targetUserRoleId'),
}
