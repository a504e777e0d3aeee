import { get, post } from '../operation'
import type { Page } from '../records/common'
import type {
  GroupRedPacket,
  ReceivedRedPacket,
  RedPacketLog,
  SentRedPacket,
  SingleRedPacket,
} from '../records/red-packet'

export const redPacketRows = {
  redPacketSendSingle: post(
    '/v1/redPacket/secure/sendSingle',
    'as:userRoleId gives:totalAmount says:bless to:toUserRoleId',
    {
      teens: 'friends',
    },
  ).reply<SentRedPacket>(),
  redPacketReceiveSingle: post(
    '/v1/redPacket/secure/receiveSingle',
    'as:userRoleId redPacketId',
  ).reply<ReceivedRedPacket>(),
  redPacketSendGroup: post(
    '/v1/redPacket/secure/sendGroup',
    'as:userRoleId gives:totalAmount says:bless groupId wants:totalNum grabRedRoleLevel? to:toUserRoleId? subType?',
    { teens: true },
  ).reply<SentRedPacket>(),
  redPacketReceiveGroup: post(
    '/v1/redPacket/secure/receiveGroup',
    'as:userRoleId redPacketId groupId',
  ).reply<ReceivedRedPacket>(),
  redPacketLogList: get('/v1/redPacket/secure/redPacketLogList', 'as:userRoleId type pageNum pageSize').reply<
    Page<RedPacketLog>
  >(),
  redPacketLogOverview: get('/v1/redPacket/secure/redPacketLogOverview', 'as:userRoleId type').reply<{
    redPacketNum: number
    totalAmount: number
  }>(),
  redPacketdetailGroup: get('/v1/redPacket/secure/detailGroup', 'as:userRoleId redPacketId').reply<GroupRedPacket>(),
  redPacketdetailSingle: get('/v1/redPacket/secure/detailSingle', 'as:userRoleId redPacketId').reply<SingleRedPacket>(),
  redPacketConfig: get('/v1/redPacket/secure/redPacketConfig').reply<{ lowAmount: number }>(),
}
