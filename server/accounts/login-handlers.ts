import { loginRows } from '@/api/operations/login'
import { accountRecord } from './account-record'
import { bind, digest, isReplaced, logIn, logOut, type IdentityKind } from './accounts'
import { text } from '../arguments'
import { answer, Refusal, type Call } from '../handler'
import type { Settings } from '../settings'
import { beginLogOff } from './log-off'
import { outsideIdentity } from './outside-accounts'
import { issueSmsCode, redeemSmsCode } from './sms-codes'

const phoneNumber = (value: unknown) => {
  const phone = text(value)
  if (!/^1\d{10}$/.test(phone)) throw new Refusal('请填写正确的手机号')
  return phone
}
const masked = (phone: string) => phone.replace(/^(...).*(....)$/, '$1****$2')

const ofCarrier = (settings: Settings, token: unknown) => phoneNumber(outsideIdentity(settings, text(token)))

/** One more way into the caller's account, once `prove` has told whose it is. */
function bound(call: Call, kind: IdentityKind, prove: () => { identity: string; nickName: string }) {
  const { account } = call
  const { identity, nickName } = prove()
  bind(call, account, kind, identity, nickName)
  return accountRecord(call, account)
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
    return logIn(call, 'phone', phone, masked(phone))
  },

  loginWithVisitor({ visitorId }, call) {
    if (!text(visitorId)) throw new Refusal('登录失败，请重试')
    return logIn(call, 'visitor', text(visitorId))
  },

  loginWithOnekey({ loginToken }, call) {
    const phone = ofCarrier(call.settings, loginToken)
    return logIn(call, 'phone', phone, masked(phone))
  },

  loginWithWeixin: ({ code }, call) => logIn(call, 'weixin', outsideIdentity(call.settings, text(code)), '微信用户'),

  loginWithQQ: ({ loginToken }, call) => logIn(call, 'qq', outsideIdentity(call.settings, text(loginToken)), 'QQ用户'),

  loginWithApple: ({ loginToken, nickName }, call) =>
    logIn(call, 'apple', outsideIdentity(call.settings, text(loginToken)), text(nickName, 30)),

  loginStatus(_, { database, caller, token }) {
    if (caller) return caller.isVisit ? 1 : 2
    return isReplaced(database, digest(token)) ? 0 : -1
  },

  logout(_, { database, messaging, token, caller }) {
    logOut(database, token)
    if (caller) messaging.signOut(caller.id, digest(token))
  },

  bindPhoneWithSmsCode: (args, call) =>
    bound(call, 'phone', () => {
      const phone = phoneNumber(args.phone)
      redeemSmsCode(call.database, { phone, codeType: 'login', msgId: text(args.msgId), code: text(args.code) })
      return { identity: phone, nickName: masked(phone) }
    }),

  bindPhoneWithOnekey: ({ loginToken }, call) =>
    bound(call, 'phone', () => {
      const phone = ofCarrier(call.settings, loginToken)
      return { identity: phone, nickName: masked(phone) }
    }),

  bindWeixin: ({ code }, call) =>
    bound(call, 'weixin', () => ({ identity: outsideIdentity(call.settings, text(code)), nickName: '微信用户' })),

  bindQQ: ({ loginToken }, call) =>
    bound(call, 'qq', () => ({ identity: outsideIdentity(call.settings, text(loginToken)), nickName: 'QQ用户' })),

  logOff(_, { database, messaging, account, token }) {
    for (const other of beginLogOff(database, account.id, digest(token))) messaging.signOut(account.id, other)
  },
})
