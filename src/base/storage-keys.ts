/**
 * What the device keeps for all who use it, by key. What one account has written, chosen or agreed to has an `ownKey`; the
 * storage takes no others. The texts are fixed, misspellings included: devices in use hold them. What pages leave for one
 * another goes through `handOver`.
 */
export interface StoredValues {
  theme: 'light' | 'dark'
  loginUser: LoginInfo | null
  loginTimInfo: MessagingCredentials | null
  /** MB and seconds. */
  videoLimit: { videoSizeLimit: number; videoDurationLimit: number }
  levelInfo: object[]
  mediaFileCacheIndex: object

  deviceId: string
  lastSavedGenDeviceId: string
  databaseLegacyIndexesRemovedV1: boolean
  toldForgetful: boolean
  last_update_modal_date: string
  timDebugDisableAutoReconnect: boolean

  /** Which pickers have yet to explain the right that they need. */
  CameraPermissions: Record<string, boolean>
  audioPermission: boolean
  /** Px. */
  keyboardHeight: number
  /** Where the mascot stands. */
  qv_drag_pos: object
  /** Chats explain the community's terms. */
  shuyuStatus: boolean

  /** Forgotten at each sign-out. */
  scoreModalTriggerData: { delaySeconds: number; triggerType: number }
  scoreModalVisable: string
  /** Each entry names the account and the role whose feed it is of. */
  STAR_FEED_CACHE_INDEX: object
  STAR_FEED_FIRST_PAGES: object[]

  /** Each entry names whose it is: an account, a role or a chat. */
  ordersAtPaymentApps: object[]
  apple_pending_receipts: string
  standInApplePurchases: object[]
  'role-home-theme-cache': Record<string, string>
  sidGuideList: string[]

  /** Left by older apps, the searches for no account to find. */
  role_search_history: string[]
  search_group_history: string[]
  chatInputDraft: Record<string, string>
  chat_home_info_type: object[]
}

declare const owned: unique symbol
export type OwnKey = string & { readonly [owned]: true }

/** Of what belongs to an account, or to a role or a chat of it: the key holds its id, and nobody else finds it. */
export const ownKey = (texts: TemplateStringsArray, id: string, ...more: string[]) =>
  String.raw({ raw: texts }, id, ...more) as OwnKey

export type StorageKey = keyof StoredValues | OwnKey
export type StoredValue<Key> = Key extends keyof StoredValues ? StoredValues[Key] : any

/** The login answer. */
export interface LoginInfo {
  userAuth: string
  userId: string
  isVisit: number
  [field: string]: unknown
}

export interface MessagingCredentials {
  id: string
  userSig: string
  isVisit: number
}
