import { post } from '../operation'

export const titleRows = {
  getTitleList: post('/v1/title/list', ['pageNum', 'pageSize', 'userRoleId', 'type'], {
    defaults: { pageNum: 1, pageSize: 10 },
    fixed: { sortField: 'createdAt', sortOrder: 'desc' },
    fill: { userRoleId: 'callerOrRole' },
  }),
  bindTitle: post('/v1/title/bind', ['userRoleId', 'isWear', 'titleId'], { fill: { userRoleId: 'callerOrRole' } }),
  getTitleDetail: post('/v1/title/detail', ['userRoleId'], { fill: { userRoleId: 'callerOrRole' } }),
}
