import { get, post } from '../operation'

export const planetRows = {
  queryPlantCategoryList: get('/v1/planet/categoryList', ['level', 'parentId']),
  queryPlantList: get('/v1/planet/pageList', [
    'roleId',
    'categoryId1',
    'categoryId2',
    'keywords',
    'pageNum',
    'pageSize',
  ]),
  queryAllPlantList: get('/v1/planet/allList', ['roleCategoryId']),
  queryPlantDetail: get('/v1/planet/detail', ['id']),
  queryNewPlanet: get('/v1/planet/newDetail'),
  createPlant: post('/v1/planet/secure/create', ['name', 'icon', 'descr', 'createReason', 'categoryId1']),
  queryPlantDetailGuide: get('/v1/userBaseInfo/queryPlanetDetail', ['planetId']),
  queryPopularCategory2List: get('/v1/userBaseInfo/querySecondCategoryList'),
  findRoleList: get('/v1/userBaseInfo/findRoleList', ['keywords', 'categoryId2']),
  queryPlantRoleList: get('/v1/role/list', ['planetId']),
  queryPlantRoleListV2: get('/v1/role/pageListV1', ['planetId', 'pageNum', 'pageSize']),

  selectPlant: post('/v1/userPlanet/choose', ['planetId']),
  queryUserPlantList: get('/v1/userPlanet/myPageList', ['pageNum', 'pageSize']),
  updateUserPlanet: post('/v1/userPlanet/update', ['planetId', 'headBg']),

  addPlantTopic: post('/v1/planetTopic/secure/create', ['planetId', 'planetName', 'topic']),
  queryPlantTopicList: get('/v1/planetTopic/list', ['planetId']),
  queryAllPlantTopicList: get('/v1/planetTopic/search', ['keyword']),
  queryStarMsgCount: get('/v1/planetMessage/count'),
  queryStarMsgList: get('/v1/planetMessage/list', ['userRoleId', 'msgType']),
  queryStarMsgPageList: get('/v1/planetMessage/pageList', ['userRoleId', 'msgType', 'pageNum', 'pageSize']),
  queryPostTypeAll: post('/v1/postType/all'),
  queryActivityHeadBg: get('/v1/message/findActivity', ['topic']),
}
