import { post, whole } from '../operation'

export const avatarRows = {
  selectListByRoleId: post('/v1/roleHeadEntrepot/selectListByRoleId', whole('roleId', 'pageSize', 'pageNum')),
  uploadHeadEntrepot: post('/v1/roleHeadEntrepot/uploadHeadEntrepot', whole('userRoleId', 'headIconUrl', 'roleId')),
  getexamineList: post('/v1/roleHeadEntrepot/list', ['userRoleId', 'pageSize', 'pageNum']),
  changeAvatar: post('/v1/roleHeadEntrepot/changeAvatar', ['roleHeadEntrepotId', 'userRoleId']),
  roleHeadtHistoryList: post('/v1/roleHead/historyList', whole('userRoleId')),
  roleHeadtHistorychooseAvatar: post('/v1/roleHead/chooseAvatar', whole('historyHeadId', 'userRoleId')),
}
