import type { OfficialEmoji } from './emoji'
import type { Planet } from './planet'
import type { UserRole } from './role'

/** The signed-in account. */
export interface UserInfo {
  id: string
  /** Signature for the messaging service's login. */
  userSig: string
  isVisit: 0 | 1
  userRole: UserRole | null
  planet: Planet | null
  usableQib: number
  usableStar: number
  /** Random matches left today. */
  usableMatchingCount: number
  adolescentStatus: 0 | 1
  isSetPassword: boolean
  /** 1 selects the newer onboarding. */
  newBieSwitch: 0 | 1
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
  hasNew: 0 | 1
  /** The account may recommend posts and move them between areas. */
  areaAdminPermission: 0 | 1
  adolescentStatus: 0 | 1
  isSetPassword: boolean
  officialEmojiList: OfficialEmoji[]
  planetSwitchInfo: { showScore: boolean; showTime: boolean; showPostListPerf: boolean }
}

export interface Banner {
  id: string
  position: 'yzIndex' | 'explore' | (string & {})
  /** 1: the assistant's main activity. */
  bizType: number
  imgUrl: string
  startTime: string
  endTime: string
  openType: number
  linkUrl: string
  remindText: string
}

export interface AppVersion {
  version: string
  content: string
  forceUpdate: 0 | 1
  downloadUrl: string
  isWgt: 0 | 1
}
