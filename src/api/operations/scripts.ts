import { get, post } from '../operation'
import type { Page } from '../records/common'
import type { PlayedStory, Story, StoryDetail, StoryReply } from '../records/script'

export const scriptRows = {
  queryStoryList: get('/v1/story/list', 'userRoleId pageNum pageSize').reply<Page<Story>>(),
  getStoryDetail: get('/v1/story/detail', 'userRoleId storyId').reply<StoryDetail>(),
  thumblikeStory: post('/v1/story/secure/like', 'userRoleId storyId'),
  cancelThumblikeStory: post('/v1/story/secure/unlike', 'userRoleId storyId'),
  rewardStory: post('/v1/story/secure/reward', 'userRoleId storyId qibNum'),
  getStoryRewardRankList: get('/v1/story/secure/rewardRanking', 'userRoleId storyId pageNum pageSize'),
  getStoryCommentList: get(
    '/v1/story/replyList',
    'myUserRoleId storyId pageNum pageSize level replyId1 sortType',
  ).reply<Page<StoryReply>>(),
  commentStory: post(
    '/v1/story/secure/reply',
    'userRoleId storyId replyContent replyImgList atUserRoleIdList replyId roleType',
  ).reply<{ id: string }>(),
  thumblikeStoryReply: post('/v1/story/secure/replyLike', 'userRoleId replyId type'),
  deleteStoryReply: post('/v1/story/secure/deleteStoryReply', 'userRoleId replyId'),
  startStoryPlay: post('/v1/story/secure/play', 'storyId stepNum'),
  getStoryPlayedList: get('/v1/story/playList', 'pageNum pageSize').reply<Page<PlayedStory>>(),
  deleteStoryPlayRecord: post('/v1/story/secure/deletePlay', 'storyId'),
  getStoryDescription: post('/v1/story/queryStoryDesc').reply<string>(),
  saveStoryEvent: post('/v1/story/secure/plotTracking', 'eventKey', { fill: { userId: 'user', userRoleId: 'role' } }),
}
