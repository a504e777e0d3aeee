import { get, post } from '../operation'
import type { List, Page } from '../records/common'
import type { FictionWork, OriginalRoleOptions, Role, RoleCategory, RoleType } from '../records/role'

export const catalogueRows = {
  queryRoleCategoryList: get('/v1/role/categoryList', 'level? parentId? type?').reply<List<RoleCategory>>(),
  queryRoleLevel1AndLevel3: get('/v1/role/findLevel1AndLevel3').reply<List<RoleCategory>>(),
  queryRoleCategoryCollectionList: get('/v1/categoryCollection/list', 'pageNum pageSize').reply<Page<RoleCategory>>(),
  queryRoleList: get('/v1/role/list', 'categoryId1 categoryId2 keywords').reply<List<Role>>(),
  queryRoleListV2: get(
    '/v1/role/pageListV1',
    'categoryId1? categoryId2? keywords? categoryType? categoryCollectionId? pageNum pageSize',
  ).reply<Page<Role>>(),
  queryRoleDetail: get('/v1/role/detail', 'any:id').reply<Role>(),
  createRole: post(
    '/v1/role/secure/create',
    'says:headIcon? says:name? planetId? categoryId1? categoryId2? says:descr? note:createReason?',
  ),
  findSameNamePageList: get('/v1/role/findSameNamePageList', 'keywords pageNum pageSize').reply<Page<Role>>(),
  searchLevel3Category: get('/v1/role/searchLevel3Category', 'name type').reply<List<FictionWork>>(),
  queryRoleTypeList: get('/v1/role/roleTypeList').reply<List<RoleType>>(),

  createOCRole: post(
    '/v1/ocRole/secure/create',
    'says:headIcon? says:name? gender? age? says:race? says:eyeColor? says:hairColor? says:personality? says:flaws? politicalAffiliationId? categoryId? says:hobbies? says:constellation? says:skills? says:favoriteFoods? says:descr? canBePlayedOthers?',
  ),
  queryOcRoleDetail: get('/v1/ocRole/queryOcRoleDetail', 'categoryId1 categoryId2').reply<OriginalRoleOptions>(),
  setRolePlaySwitch: post('/v1/ocRole/secure/setPlaySwitch', 'id canBePlayedOthers', {
    repeats: 'freely',
    teens: true,
  }),
}
