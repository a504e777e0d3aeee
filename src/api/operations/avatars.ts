import { post } from '../operation'
import type { List, Page } from '../records/common'
import type { Avatar, AvatarSubmission } from '../records/role'

export const avatarRows = {
  selectListByRoleId: post('/v1/roleHeadEntrepot/selectListByRoleId', 'roleId pageSize pageNum').reply<Page<Avatar>>(),
  uploadHeadEntrepot: post('/v1/roleHeadEntrepot/uploadHeadEntrepot', 'userRoleId headIconUrl roleId').reply<unknown>(),
  getexamineList: post('/v1/roleHeadEntrepot/list', 'userRoleId pageSize pageNum').reply<Page<AvatarSubmission>>(),
  changeAvatar: post('/v1/roleHeadEntrepot/changeAvatar', 'roleHeadEntrepotId userRoleId'),
  roleHeadtHistoryList: post('/v1/roleHead/historyList', 'userRoleId').reply<List<Avatar>>(),
  roleHeadtHistorychooseAvatar: post('/v1/roleHead/chooseAvatar', 'historyHeadId userRoleId'),
}
