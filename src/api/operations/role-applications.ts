import { post, whole } from '../operation'

export const roleApplicationRows = {
  createRoleConfigList: post('/v1/roleReqLog/createRoleConfigList', whole()),
  createLimitInfo: post('/v1/roleReqLog/createLimitInfo', whole('userId', 'type')),
  roleCreate: post(
    '/v1/roleReqLog/secure/create',
    whole('type', 'userId', 'roleCommonApply', 'roleOcApply', 'roleDeriveApply'),
  ),
  roleCreateUpdate: post(
    '/v1/roleReqLog/secure/update',
    whole('type', 'userId', 'roleCommonApply', 'roleOcApply', 'roleDeriveApply', 'applyId'),
  ),
  queryRoleCreateList: post('/v1/roleReqLog/pageList', whole('pageNum', 'pageSize', 'type', 'userId')),
  roleCreateDetail: post('/v1/roleReqLog/detail', whole('applyId', 'type')),
  roleCreateCancel: post('/v1/roleReqLog/secure/cancel', whole('userId', 'type', 'applyId')),
}
