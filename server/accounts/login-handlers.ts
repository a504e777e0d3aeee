import { loginRows } from '@/api/operations/login'
import { digest, logIn, logOut } from './accounts'
import { text } from '../arguments'
import { answer, Refusal } from '../handler'
import { outsideIdentity } from './outside-accounts'
import { issueSmsCode, redeemSmsCode } from './sms-codes'

const phoneNumber = (value: unknown) => {
  const phone = text(value)
  if (!/^1\d{10}$/.test(phone)) throw new Refusal('请填写正确的手机号')
  return phone
}

export const login = answer(loginRows, {
  requestPhoneCode({ phone, codeType }, { database, settings, address, log, addToReply }) {
    const { msgId, code } = issueSmsCode(database, phoneNumber(phone), text(codeType), address)
    log(`Login code for ${text(phone)}: ${code}`)
    if (settings.env !== 'prod') addToReply('smsCode', code)
    return msgId
  },

  loginWithPhoneCode(args, call) {
    const phone = phoneNumber(args.phone)
    redeemSmsCode(call.database, {
      phone,
      codeType: text(args.codeType),
      msgId: text(args.msgId),
      code: text(args.code),
    })
    return logIn(call, 'phone', phone, phone.replace(/^(...).*(....)$/, '$1****$2'))
  },

  loginWithVisitor({ visitorId }, call) {
    if (!text(visitorId)) throw new Refusal('登录失败，请重试')
    return logIn(call, 'visitor', text(visitorId))
  },

  loginWithOnekey: ({ loginToken }, call) =>
    logIn(call, 'phone', phoneNumber(outsideIdentity(call.settings, text(loginToken)))),

  loginWithWeixin: ({ code }, call) => logIn(call, 'weixin', outsideIdentity(call.settings, text(code)), '微信用户'),

  loginWithQQ: ({ loginToken }, call) => logIn(call, 'qq', outsideIdentity(call.settings, text(loginToken)), 'QQ用户'),

  loginWithApple: ({ loginToken, nickName }, call) =>
    logIn(call, 'apple', outsideIdentity(call.settings, text(loginToken)), text(nickName, 30)),

  loginStatus: (_, { caller }) => (caller ? (caller.isVisit ? 1 : 2) : -1),

  logout(_, { database, messaging, token, caller }) {
    logOut(database, token)
    if (caller) messaging.signOut(caller.id, digest(token))
  },
})
