import { get, post, whole } from '../operation'

export const redPacketRows = {
  redPacketSendSingle: post(
    '/v1/redPacket/secure/sendSingle',
    whole('userRoleId', 'totalAmount', 'bless', 'toUserRoleId'),
  ),
  redPacketReceiveSingle: post('/v1/redPacket/secure/receiveSingle', whole('userRoleId', 'redPacketId')),
  redPacketSendGroup: post(
    '/v1/redPacket/secure/sendGroup',
    whole('userRoleId', 'totalAmount', 'bless', 'groupId', 'totalNum', 'grabRedRoleLevel', 'toUserRoleId', 'subType'),
  ),
  redPacketReceiveGroup: post('/v1/redPacket/secure/receiveGroup', whole('userRoleId', 'redPacketId', 'groupId')),
  redPacketLogList: get('/v1/redPacket/secure/redPacketLogList', whole('userRoleId', 'type', 'pageNum', 'pageSize')),
  redPacketLogOverview: get('/v1/redPacket/secure/redPacketLogOverview', whole('userRoleId', 'type')),
  redPacketdetailGroup: get('/v1/redPacket/secure/detailGroup', whole('userRoleId', 'redPacketId')),
  redPacketdetailSingle: get('/v1/redPacket/secure/detailSingle', whole('userRoleId', 'redPacketId')),
  redPacketConfig: get('/v1/redPacket/secure/redPacketConfig', whole()),
}
