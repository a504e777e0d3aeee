import { get, post, whole } from '../operation'

export const declarationRows = {
  saveMatchEvent: post('/v1/match/saveMatchEvent', ['matchType', 'eventKey'], {
    fill: { userId: 'user', userRoleId: 'role' },
  }),
  publishDeclaration: post('/v1/expandDeclaration/secure/publish', ['declarationContent', 'userRoleIds']),
  getDeclarationList: post('/v1/expandDeclaration/secure/list', [
    'pageNum',
    'pageSize',
    'characterCategory',
    'characterCategoryThree',
    'userRoleId',
  ]),
  getExpandUserRoleList: get('/v1/expandDeclaration/secure/expandUserRoleList'),
  deleteDeclaration: post('/v1/expandDeclaration/secure/delete', ['declarationId']),
  publishGroupDeclaration: post('/v1/expandDeclaration/secure/group/publish', [
    'groupId',
    'userRoleId',
    'declarationContent',
  ]),
  getGroupDeclarationList: post('/v1/expandDeclaration/secure/group/list', [
    'pageNum',
    'pageSize',
    'characterCategory',
    'characterCategoryThree',
    'userRoleId',
  ]),
  getGroupDeclarationTodayCount: post('/v1/expandDeclaration/secure/group/todayCount', ['userRoleId', 'userId']),
  getGroupDeclarationSelectList: post('/v1/expandDeclaration/secure/group/selectList', ['pageNum', 'pageSize']),
  deleteGroupDeclaration: post('/v1/expandDeclaration/secure/group/delete', ['declarationId']),
  querykuolieAggregateData: post('/v1/reddot/aggregate', whole(), { fill: { userRoleId: 'role', userId: 'user' } }),
}
