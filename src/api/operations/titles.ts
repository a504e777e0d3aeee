import { post } from '../operation'
import type { Title, WornTitle } from '../records/badge'
import type { Page } from '../records/common'

export const titleRows = {
  getTitleList: post('/v1/title/list', ['pageNum', 'pageSize', 'userRoleId', 'type'], {
    defaults: { pageNum: 1, pageSize: 10 },
    fixed: { sortField: 'createdAt', sortOrder: 'desc' },
    fill: { userRoleId: 'callerOrRole' },
    actingRole: null,
  }).reply<Page<Title>>(),
  bindTitle: post('/v1/title/bind', ['userRoleId', 'isWear', 'titleId'], { fill: { userRoleId: 'callerOrRole' } }),
  getTitleDetail: post('/v1/title/detail', ['userRoleId'], {
    fill: { userRoleId: 'callerOrRole' },
    actingRole: null,
  }).reply<WornTitle>(),
}
