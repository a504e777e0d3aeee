import { get, post, whole } from '../operation'

export const systemRows = {
  getDict: get('/v1/sys/dict'),
  getGlobalDictAggregate: get('/v1/sys/globalDictAggregate'),
  getCommonConfig: post('/v1/sys/init', ['params']),
  videoLimit: get('/v1/sys/videoLimit'),
  rankExplain: get('/v1/sys/rankExplain'),
  roleRankExplain: get('/v1/sys/roleRankExplain'),
  queryLogoutDescriptions: get('/v1/sys/logoutDescriptions'),
  queryJubaoReasons: get('/v1/sys/complainReason'),
  getLatestVersion: get('/v1/appUpgrade/version', whole('appType')),
  checkUpdate: post('/v1/app/u', ['params']),
  activate: post('/v1/device/activate', ['systemInfo', 'deviceInfo']),
  getRouteBlacklist: get('/v1/pageBlack/list'),
  getUploadToken: get('/v1/sts/token'),
}
