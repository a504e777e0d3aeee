import type { Flag, Link } from './common'
import type { OfficialEmoji } from './emoji'
import type { Planet } from './planet'
import type { UserRole } from './role'

/** The signed-in account. */
export interface UserInfo {
  id: string
  /** Signature for the messaging service's login. */
  userSig: string
  isVisit: Flag
  userRole: UserRole | null
  planet: Planet | null
  usableQib: number
  usableStar: number
  /** Random matches left today. */
  usableMatchingCount: number
  adolescentStatus: Flag
  isSetPassword: boolean
  /** 1 selects the newer onboarding. */
  newBieSwitch: Flag
  isNew: boolean
  loginTypes: { type: '手机' | '微信' | 'QQ'; nickName: string }[]
  friendCount: number
  /** 1 authenticated. */
  authStatus: number
  /** Unset until the real-name state is known. */
  isAdult?: boolean | null
  realNameAuthInfo: RealNameInfo
  doneTbTask: number
  doneNewTask: number
  isYcNew: number
  isIosExamine: number
  qibBg: string
  txImStatus: string
  txImStatusText: string
}

export interface RealNameInfo {
  authStatus: number
  realName: string
  idCardNo: string
  age: number
  isAdult: boolean
}

/** Texts and limits that the operators set. */
export interface Dictionary {
  dayMatchingCount: number
  defaultPostType: number
  guoyiPlanetId: string
  guoyiRoleCategory1: string
  isIosExamine: number
  matchingQib: number
  maxTopicCount: number
  tyroVideoUrl: string
  isOpenVido: number
  termDictList: Term[]
  matchConfig: Partial<MatchConfig>
  greetList: string[]
  qibBg: string
}

/** Seconds. */
export interface MatchConfig {
  floorTime: number
  ceilTime: number
  autoCloseTime: number
  newTime: number
}

export interface Term {
  keyword: string
  parseContent: string
}

export interface CommonConfig {
  bannerList: Banner[]
  /** The assistant can be talked to. */
  chatAvailable: boolean
  hasNew: Flag
  /** The account may recommend posts and move them between areas. */
  areaAdminPermission: Flag
  adolescentStatus: Flag
  isSetPassword: boolean
  officialEmojiList: OfficialEmoji[]
  planetSwitchInfo: { showScore: boolean; showTime: boolean; showPostListPerf: boolean }
}

export interface Banner extends Link {
  id: string
  position: 'yzIndex' | 'explore' | (string & {})
  /** 1: the assistant's main activity. */
  bizType: number
  imgUrl: string
  thumbnailUrl: string
  startTime: string
  endTime: string
  remindText: string
}

/** What the account sync answers. */
export interface AccountState {
  userInfo: UserInfo
  /** The state itself, or one of the members that hold it. */
  realNameAuthInfo?: Partial<RealNameInfo> & {
    realNameAuth?: Partial<RealNameInfo>
    realNameInfo?: Partial<RealNameInfo>
  }
  isNew: boolean
}

export interface AppVersion {
  version: string
  content: string
  forceUpdate: Flag
  downloadUrl: string
  isWgt: Flag
  /** Of a resource package: SHA-256 in hexadecimal, and the operator's signature of version and digest. */
  digest: string
  signature: string
}

/** Temporary credentials for one upload. */
export interface UploadCredentials {
  tmpSecretId: string
  tmpSecretKey: string
  token: string
  bucket: string
  region: string
  startTime: number
  expiredTime: number
}

export interface VideoLimit {
  /** MB */
  videoSizeLimit: number
  /** Seconds */
  videoDurationLimit: number
}

export interface LogoutClause {
  title: string
  content: string
  sort: number
}
