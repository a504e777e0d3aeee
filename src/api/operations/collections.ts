import { get, post } from '../operation'
import type { Page } from '../records/common'
import type { CoCreatorInvitation, CollectionStats, PostCollection } from '../records/post'

export const collectionRows = {
  getCollectionList: get('/v1/postList/findPageList', 'userRoleId pageNum pageSize', {
    defaults: { pageNum: 1, pageSize: 20 },
  }).reply<Page<PostCollection>>(),
  createCollection: post(
    '/v1/postList/secure/createV2',
    'userRoleId title desc topics coverImage coCreatorRoleIds defaultImgIndex',
  ).reply<PostCollection>(),
  updateCollection: post(
    '/v1/postList/secure/updateV2',
    'postListId userRoleId title desc topics coverImage coCreatorRoleIds defaultImgIndex',
  ).reply<PostCollection>(),
  inviteCollectionCoCreator: post('/v1/postList/secure/coCreator/invite', 'postListId userRoleId toUserRoleIds'),
  getCollectionCoCreatorDetail: get('/v1/postList/secure/coCreator/detail', 'applyId').reply<CoCreatorInvitation>(),
  agreeCollectionCoCreator: post('/v1/postList/secure/coCreator/agree', 'applyId'),
  refuseCollectionCoCreator: post('/v1/postList/secure/coCreator/refuse', 'applyId'),
  exitCoCreate: post('/v1/postList/secure/coCreator/exit', 'postListId userRoleId'),
  saveCollectionEventLog: post('/v1/postList/secure/saveEventLog', 'eventKey postListId', {
    defaults: { postListId: '' },
    fill: { userId: 'user', userRoleId: 'role' },
  }),
  deletecollection: post('/v1/postList/secure/delete', 'postListId'),
  queryCollectionStats: get('/v1/postList/stats', 'postListId userRoleId').reply<CollectionStats>(),
  queryCollectionDetail: get('/v1/postList/detailV2', 'postListId userRoleId').reply<PostCollection>(),
  sortCollections: post('/v1/postList/secure/sort', 'userRoleId dragPostListId targetPostListId'),
  sortCollectionPosts: post('/v1/postList/secure/sortPostInList', 'postListId userRoleId dragPostId targetPostId'),
}
