import { get, post, whole } from '../operation'

export const shieldRows = {
  getShieldList: get('/v1/shield/secure/shieldList', whole('userRoleId', 'pageNum', 'pageSize', 'keyword')),
  addShield: post('/v1/shield/secure/shield', whole('userRoleId', 'targetUserRoleId')),
  removeShield: post('/v1/shield/secure/unshield', whole('userRoleId', 'targetUserRoleId')),
  getShieldStatus: get('/v1/shield/secure/checkShieldStatus', whole('userRoleId', 'targetUserRoleId')),
  getNotViewList: get('/v1/shield/secure/notViewList', whole('userRoleId', 'pageNum', 'pageSize', 'keyword')),
  addNotView: post('/v1/shield/secure/notView', whole('userRoleId', 'targetUserRoleId')),
  removeNotView: post('/v1/shield/secure/unnotView', whole('userRoleId', 'targetUserRoleId')),
}
