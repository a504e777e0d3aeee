import { reactive } from 'vue'
import { commonApi } from '@/api'
import type { Reply } from '@/api/operation'
import { $const } from '@/base/constants'
import { countDown } from '@/base/countdown'
import { ResultCode } from '@/base/enums'
import { globalData } from '@/base/global-data'
import { uniqueId } from '@/base/random-ids'
import type { LoginInfo } from '@/base/storage-keys'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { oneTap, signIn } from '@/host/sign-in'
import { getclientInfoStr } from '../device-info'
import { afterLogin } from './after-login'
import { oneTapLook } from './one-tap-look'
import { askOutsideAccount, useOAuthService } from './outside-accounts'

const PHONE_LENGTH = 11
const CODE_PAUSE = 60
/** In ms: how long the button stays busy after a login, while the next page opens. */
const LEAVES_WITHIN = 3000

type LoginReply = Reply<LoginInfo>
interface Token {
  accessToken: string
  openId: string
}

/** The system whose one-tap module can be there, or nothing. */
const oneTapSystem = () => {
  const { osName } = globalData.systemInfo
  return osName === 'ios' || osName === 'android' ? osName : undefined
}

const aboutDevice = async () => ({
  systemInfo: globalData.systemInfo,
  deviceInfo: globalData.deviceInfo,
  clientInfo: await getclientInfoStr(),
})

/** The state of one login form and every way into the app. */
export function useLogin() {
  const data = reactive({
    phone: '',
    code: '',
    /** Names the last code that was sent. */
    msgId: '',
    force: false,
    fromUrl: '',
    routeType: '',
    showSms: false,
    /** The user agrees to the terms. */
    ck: false,
    ckShow: false,
    /** The name of the action that goes on once the user agrees. */
    ckType: '',
    /** The carrier's login page is open. */
    showZhezhao: false,
    /** A code is being asked for. */
    isSendingCode: false,
    sendCodeSeconds: 0,
    sbHeight: globalData.systemInfo.statusBarHeight ?? 0,
    /** A login is under way: another one would spend the code twice. */
    isEntering: false,
  })

  /** Actions that need the user's consent, by the name under which the consent dialog resumes them. */
  const waiting: Record<string, () => unknown> = {}
  const withConsent = <Result>(ckType: string, action: () => Result) => {
    const gated = () => {
      if (data.ck) return action()
      data.ckShow = true
      data.ckType = ckType
      return false
    }
    waiting[ckType] = gated
    return gated
  }

  /** Failed requests have told the user by themselves; `onRefusal` hears of them. */
  async function enter(
    request: () => Promise<LoginReply>,
    onRefusal: (refusal: { code?: number }) => unknown = () => {},
  ) {
    if (data.isEntering) return
    data.isEntering = true
    const release = () => (data.isEntering = false)
    try {
      const reply = (await request().catch(onRefusal)) as LoginReply | undefined
      if (reply) await afterLogin(reply, data)
      if (reply) setTimeout(release, LEAVES_WITHIN)
      else release()
      return reply
    } catch (error) {
      release()
      throw error
    }
  }

  function isPhoneComplete() {
    if (data.phone.length >= PHONE_LENGTH) return true
    toast('请填写正确的手机号')
    return false
  }

  async function requestCode() {
    if (!isPhoneComplete() || data.isSendingCode) return
    data.isSendingCode = true
    const reply = await commonApi.requestPhoneCode({ phone: data.phone }).catch(() => null)
    data.isSendingCode = false
    if (!reply) return
    data.msgId = reply.data
    if (reply.smsCode) data.code = reply.smsCode
    countDown(CODE_PAUSE, left => (data.sendCodeSeconds = left))
  }

  const clickGetCode = withConsent('clickGetCode', requestCode)

  const clickPhoneCodeLogin = withConsent('clickPhoneCodeLogin', () => {
    if (!isPhoneComplete()) return
    const { phone, code, msgId } = data
    if (code) return enter(() => commonApi.loginWithPhoneCode({ phone, code, msgId }))
    toast('请输入验证码')
    return false
  })

  const clickLoginVisitor = () => enter(() => commonApi.loginWithVisitor(uniqueId('visitor_')))

  const clickLoginWeixin = withConsent('weixinLogin', async () => {
    const answer = await askOutsideAccount<{ code: string }>('weixin')
    if (answer) await enter(async () => commonApi.loginWithWeixin({ code: answer.code, ...(await aboutDevice()) }))
  })

  const clickLoginQQ = withConsent('qqLogin', async () => {
    const answer = await askOutsideAccount<Token>('qq')
    if (!answer) return
    const { accessToken: loginToken, openId } = answer
    await enter(async () => commonApi.loginWithQQ({ loginToken, openId, ...(await aboutDevice()) }))
  })

  async function loginWithApple(): Promise<void> {
    const answer = await askOutsideAccount<Token>('apple')
    if (!answer) return
    const { accessToken: loginToken, openId } = answer
    let isExpired = false
    await enter(
      async () => commonApi.loginWithApple({ loginToken, openId, nickName: '苹果用户', ...(await aboutDevice()) }),
      refusal => void (isExpired = refusal.code === ResultCode.AUTH_EXPIRED),
    )
    if (!isExpired) return
    toast('授权过期，请重新授权')
    await signIn.logout('apple')
    return loginWithApple()
  }
  const clickLoginApple = withConsent('appleLogin', loginWithApple)

  const clickOneShot = withConsent('clickOneShot', () => void (data.showSms = true))

  async function loginWithOneTap(system: 'ios' | 'android') {
    // This channel wants the consent given on the carrier's page itself.
    if (globalData.baseInfo.channel === 'huawei') data.ck = false
    data.showZhezhao = true
    try {
      const loginToken = await oneTap.token(oneTapLook(system, data.ck)).catch(() => '')
      if (!loginToken) return void (data.showSms = true)
      const openId = $const.oneTapAppIds[system]
      await enter(async () => commonApi.loginWithOnekey({ loginToken, openId, ...(await aboutDevice()) }))
    } finally {
      data.showZhezhao = false
    }
  }
  const oneKeyLogin = withConsent('oneKeyLogin', () => {
    const system = oneTapSystem()
    if (oneTap.available && system) return loginWithOneTap(system)
    data.showSms = true
    return false
  })

  /** In set-up: readies the carrier's login, or shows the form for a code where there is none. */
  function useShanyanModule() {
    const system = oneTapSystem()
    if (oneTap.available && system) oneTap.prepare($const.oneTapAppIds[system])
    else data.showSms = true
  }

  return {
    data,
    clickPhoneCodeLogin,
    clickGetCode,
    clickLoginVisitor,
    clickLoginWeixin,
    clickLoginQQ,
    clickLoginApple,
    clickOneShot,
    oneKeyLogin,
    checkboxChange: () => void (data.ck = !data.ck),
    closeLogin: () => pages.back(),
    closeCk: () => void (data.ckShow = false),
    /** The user agrees in the dialog: what the dialog interrupted goes on. */
    clickCk() {
      data.ckShow = false
      data.ck = true
      return waiting[data.ckType]?.()
    },
    useShanyanModule,
    useOAuthService,
    clickAgreement: () => pages.open('pages/my/my-user-agreement'),
    clickPrivacy: () => pages.open('pages/my/my-user-privacy'),
  }
}
