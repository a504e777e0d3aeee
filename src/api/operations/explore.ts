import { get, post } from '../operation'
import type { Page } from '../records/common'
import type { ActivityLink, HotPairing, HotTopic, HotTopicCategory, TopicGuide } from '../records/explore'
import type { GroupInfo } from '../records/group'

export const exploreRows = {
  getHotGroupList: get('/v1/hotTopic/hotGroupList', 'pageNum pageSize').reply<Page<GroupInfo>>(),
  getHotTopicList: get('/v1/hotTopic/list', 'pageNum pageSize categoryId').reply<Page<HotTopic>>(),
  getActivityLinks: get('/v1/message/activityLinks', 'pageNum pageSize').reply<Page<ActivityLink>>(),
  getHotTopicCategoryList: get('/v1/hotTopic/categoryList').reply<HotTopicCategory[]>(),
  getHotTopicDetail: get('/v1/hotTopic/detail', 'topicName').reply<TopicGuide>(),
  getHotCpList: get('/v1/hotCp/hotCpList', 'pageNum pageSize keyword').reply<Page<HotPairing>>(),
  getHotTopicsByCp: get('/v1/hotCp/cpTopicList', 'any:cpId cpName?').reply<
    Pick<HotTopic, 'topicName' | 'postCount'>[]
  >(),
  getHotCpDetail: get('/v1/hotCp/cpDetail', 'any:cpId cpName?').reply<HotPairing>(),
  hotCpCheckAvailable: post('/v1/hotCp/checkAvailable', '', { open: true }),
  hotCpGetRuleDescription: post('/v1/hotCp/getCpConfig', '', { open: true }).reply<{ ruleDescription: string }>(),
}
