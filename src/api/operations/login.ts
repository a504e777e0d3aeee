import { get, post } from '../operation'

export const loginRows = {
  requestPhoneCode: post('/v1/login/sendCode', ['phone', 'codeType'], { defaults: { codeType: 'login' } }),
  loginWithPhoneCode: post('/v1/login/sms', ['phone', 'codeType', 'code', 'msgId'], {
    defaults: { codeType: 'login' },
  }),
  loginWithVisitor: post('/v1/login/visitor', ['visitorId']),
  loginWithOnekey: post('/v1/login/oneKey', ['loginToken', 'openId', 'systemInfo', 'deviceInfo', 'clientInfo']),
  loginWithWeixin: post('/v1/login/weixin', ['code', 'systemInfo', 'deviceInfo', 'clientInfo']),
  loginWithQQ: post('/v1/login/qq', ['loginToken', 'openId', 'systemInfo', 'deviceInfo', 'clientInfo']),
  loginWithApple: post('/v1/login/apple', [
    'loginToken',
    'openId',
    'nickName',
    'systemInfo',
    'deviceInfo',
    'clientInfo',
  ]),
  loginStatus: get('/v1/login/loginStatus'),
  bindPhoneWithOnekey: post('/v1/user/secure/oneKeyBind', ['loginToken', 'openId']),
  bindPhoneWithSmsCode: post('/v1/user/secure/smsBind', ['phone', 'code', 'msgId']),
  bindWeixin: post('/v1/user/secure/weixinBind', ['code']),
  bindQQ: post('/v1/user/secure/qqBind', ['loginToken', 'openId']),
  logout: post('/v1/user/logout'),
  logOff: post('/v1/user/secure/logoff'),
}
