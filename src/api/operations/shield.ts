import { get, post } from '../operation'
import type { Page } from '../records/common'
import type { ShieldedRole } from '../records/friend'

export const shieldRows = {
  getShieldList: get('/v1/shield/secure/shieldList', 'as:userRoleId pageNum pageSize keyword?').reply<
    Page<ShieldedRole>
  >(),
  addShield: post('/v1/shield/secure/shield', 'as:userRoleId to:targetUserRoleId', {
    repeats: 'untilAnswered',
    setting: 'shield userRoleId targetUserRoleId',
    teens: true,
  }),
  removeShield: post('/v1/shield/secure/unshield', 'as:userRoleId to:targetUserRoleId', {
    repeats: 'untilAnswered',
    setting: 'shield userRoleId targetUserRoleId',
    teens: true,
  }),
  getShieldStatus: get('/v1/shield/secure/checkShieldStatus', 'as:userRoleId to:targetUserRoleId').reply<number>(),
  getNotViewList: get('/v1/shield/secure/notViewList', 'as:userRoleId pageNum pageSize keyword?').reply<
    Page<ShieldedRole>
  >(),
  addNotView: post('/v1/shield/secure/notView', 'as:userRoleId to:targetUserRoleId', {
    repeats: 'untilAnswered',
    setting: 'notView userRoleId targetUserRoleId',
    teens: true,
  }),
  removeNotView: post('/v1/shield/secure/unnotView', 'as:userRoleId to:targetUserRoleId', {
    repeats: 'untilAnswered',
    setting: 'notView userRoleId targetUserRoleId',
    teens: true,
  }),
}
