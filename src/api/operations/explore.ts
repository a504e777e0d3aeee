import { get, post } from '../operation'

export const exploreRows = {
  getHotGroupList: get('/v1/hotTopic/hotGroupList', ['pageNum', 'pageSize']),
  getHotTopicList: get('/v1/hotTopic/list', ['pageNum', 'pageSize', 'categoryId']),
  getActivityLinks: get('/v1/message/activityLinks', ['pageNum', 'pageSize']),
  getHotTopicCategoryList: get('/v1/hotTopic/categoryList'),
  getHotTopicDetail: get('/v1/hotTopic/detail', ['topicName']),
  getHotCpList: get('/v1/hotCp/hotCpList', ['pageNum', 'pageSize', 'keyword']),
  getHotTopicsByCp: get('/v1/hotCp/cpTopicList', ['cpId', 'cpName']),
  getHotCpDetail: get('/v1/hotCp/cpDetail', ['cpId', 'cpName']),
  hotCpCheckAvailable: post('/v1/hotCp/checkAvailable'),
  hotCpGetRuleDescription: post('/v1/hotCp/getCpConfig'),
}
