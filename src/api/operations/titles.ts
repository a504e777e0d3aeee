import { post } from '../operation'
import type { Title, WornTitle } from '../records/badge'
import type { Page } from '../records/common'

const ownUnlessGiven = { userRoleId: 'callerOrRole' } as const

export const titleRows = {
  getTitleList: post('/v1/title/list', 'pageNum pageSize userRoleId type', {
    defaults: { pageNum: 1, pageSize: 10 },
    fixed: { sortField: 'createdAt', sortOrder: 'desc' },
    fill: ownUnlessGiven,
    actingRole: null,
  }).reply<Page<Title>>(),
  bindTitle: post('/v1/title/bind', 'userRoleId isWear titleId', { fill: ownUnlessGiven }),
  getTitleDetail: post('/v1/title/detail', 'userRoleId', { fill: ownUnlessGiven, actingRole: null }).reply<WornTitle>(),
}
