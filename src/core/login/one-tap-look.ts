import { $const } from '@/base/constants'

const agreements = [
  { name: '用户协议', url: $const.userAgreementUrl },
  { name: '隐私政策', url: $const.privacyUrl },
]
const logo = 'static/common/login-logo.png'
const button = '本机号码一键登录'

/** The carrier's page as a dialog of 320 x 320, with another way out of it. */
const android = {
  fullScreen: false,
  dialog: { width: 320, height: 320, bottom: false },
  navigation: { text: '', size: 0, back: { image: 'static/common/close_2.png', right: 10 } },
  logo: { image: logo, width: 60, height: 60, top: 0 },
  number: { top: 70, size: 15 },
  login: { text: button, top: 100, width: 220, height: 38 },
  slogan: { top: 175 },
  other: { id: 'other_phone', text: '其他号码登录', size: 15, top: 140, height: 30 },
  privacy: { agreements, texts: ['阅读并同意', '和', '、', ''], size: 12, bottom: 35 },
  check: { width: 14, height: 14, top: 5, margins: [0, 0, 0, 2], checked: false },
  uncheckedToast: '请先勾选同意后再进行登录',
}

const orange = 'rgba(245, 122, 102, 1)'

/** A window over its own picture; its sizes are shares of the screen's width. */
const ios = (isAgreed: boolean) => ({
  fullScreen: false,
  rotates: false,
  window: { width: 0.8, height: 0.9, radius: 20, background: 'static/common/onekey-bg.png' },
  navigation: { background: 'transparent', back: { align: 'right' } },
  logo: { image: logo, width: 60, height: 60, top: 25 },
  number: { size: 26, centerY: -50, height: 20, left: 50, right: 50 },
  login: {
    text: button,
    size: 18,
    radius: 22,
    color: '#fff',
    background: orange,
    border: orange,
    centerY: 10,
    height: 45,
    left: 30,
    right: 30,
  },
  slogan: { left: 0, right: 0, height: 15, bottom: 85 },
  privacy: {
    agreements,
    texts: ['同意', '和', '、', '并授权获得本机号码'],
    size: 12,
    align: 'left',
    left: 30,
    right: 30,
    bottom: 40,
    height: 45,
  },
  check: {
    width: 20,
    height: 20,
    insets: [0, 20, 0, 20],
    images: { checked: 'static/common/onekey-ck.png', unchecked: 'static/common/onekey-nock.png' },
    checked: isAgreed,
  },
})

/** How the page looks on which the carrier confirms the phone's own number. */
export const oneTapLook = (osName: string | undefined, isAgreed: boolean) =>
  osName === 'ios' ? ios(isAgreed) : android
