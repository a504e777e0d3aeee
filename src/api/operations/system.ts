import { get, post } from '../operation'
import type {
  AppVersion,
  CommonConfig,
  Dictionary,
  LogoutClause,
  UploadCredentials,
  VideoLimit,
} from '../records/account'

export const systemRows = {
  getDict: get('/v1/sys/dict', '', { open: true }).reply<Partial<Dictionary>>(),
  getGlobalDictAggregate: get('/v1/sys/globalDictAggregate', '', { open: true }).reply<Partial<Dictionary>>(),
  getCommonConfig: post('/v1/sys/init', 'params', { open: true }).reply<Partial<CommonConfig>>(),
  videoLimit: get('/v1/sys/videoLimit').reply<VideoLimit>(),
  queryLogoutDescriptions: get('/v1/sys/logoutDescriptions').reply<LogoutClause[]>(),
  queryJubaoReasons: get('/v1/sys/complainReason').reply<string[]>(),
  getLatestVersion: get('/v1/appUpgrade/version', 'appType', { open: true }).reply<AppVersion | null>(),
  checkUpdate: post('/v1/app/u', 'params', { open: true }),
  activate: post('/v1/device/activate', 'systemInfo deviceInfo', { open: true }),
  getRouteBlacklist: get('/v1/pageBlack/list'),
  getUploadToken: get('/v1/sts/token').reply<UploadCredentials>(),
}
