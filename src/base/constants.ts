import { stageOf } from './stages'

const settings = import.meta.env

/** Without a "/" at its end, since paths that are added begin with one. */
const address = (setting: string | undefined, local = '') => setting?.replace(/\/+$/, '') || local

/** Addresses and ids of the operator's services, set by the build; the defaults are the local services. */
export const $const = {
  loginUserName: 'loginUser',
  loginTimInfo: 'loginTimInfo',
  friendRequest: 'friendRequest',
  ekuSignKey: settings.VITE_SIGN_KEY || 'local-signing-salt.',
  env: stageOf(settings.VITE_ENV),
  buglyAppId: settings.VITE_CRASH_APP_ID || '',
  /** Empty: the origin that served the app. */
  baseUrl: address(settings.VITE_API_URL),
  wsUrl: address(settings.VITE_WS_URL),
  h5BaseUrl: address(settings.VITE_H5_URL, '/share'),
  h5ActivityBaseUrl: address(settings.VITE_H5_ACTIVITY_URL),
  /** The chat with characters of the operator, for phones whose web view can't show it as a hosted page. */
  dreamChatUrl: settings.VITE_DREAM_CHAT_URL || '/share/mj-chat',
  userAgreementUrl: settings.VITE_USER_AGREEMENT_URL || '/appstatic/user-agreement.html',
  privacyUrl: settings.VITE_PRIVACY_URL || '/appstatic/privacy.html',
  paymentAgreementUrl: settings.VITE_PAYMENT_AGREEMENT_URL || '/appstatic/payment-agreement.html',
  /** Whom users ask when a payment went wrong. */
  serviceQQ: settings.VITE_SERVICE_QQ || '10000000',
  /** What the law asks an operator to say of itself, in two lines. */
  legalLines: (settings.VITE_LEGAL_LINES || '云栖屿 版权所有|本机运行的版本，未作备案').split('|'),
  /** The public half of the key that signs packages of the app: without it none is installed. */
  packageKey: settings.VITE_PACKAGE_KEY || '',
  /** The app's address in each store, by the store from which it was installed; JSON in the setting. */
  storeLinks: JSON.parse(settings.VITE_STORE_LINKS || '{}') as Record<string, string | undefined>,
  oneTapAppIds: { ios: settings.VITE_ONE_TAP_IOS || '', android: settings.VITE_ONE_TAP_ANDROID || '' },
  /** Where uploaded files are read. */
  mediaUrl: address(settings.VITE_MEDIA_URL, '/media'),
  /** The operator's pictures and animations; the local services have theirs among the app's files. */
  contentUrl: address(settings.VITE_CONTENT_URL, '_www/content'),
  /** The folder of the pictures that emoji codes stand for. */
  emojiUrl: `${address(settings.VITE_EMOJI_URL, '/content/im/assets/emoji')}/`,
  /** The object store's endpoint; empty: uploads go to `mediaUrl`, where the local services take them in. */
  objectStoreDomain: address(settings.VITE_OBJECT_STORE_DOMAIN),
  SDKAppID: Number(settings.VITE_MESSAGING_APP_ID || 1400000000),
  iosBusinessID: settings.VITE_PUSH_IOS || '',
  xiaomiBusinessID: settings.VITE_PUSH_XIAOMI || '',
  huaweiBusinessID: settings.VITE_PUSH_HUAWEI || '',
  vivoBusinessID: settings.VITE_PUSH_VIVO || '',
  oppoBusinessID: settings.VITE_PUSH_OPPO || '',
  meizuBusinessID: settings.VITE_PUSH_MEIZU || '',
  honorBusinessID: settings.VITE_PUSH_HONOR || '',
} as const
