import type { Dictionary, UserInfo } from '@/api/records/account'
import type { Planet } from '@/api/records/planet'
import type { UserRole } from '@/api/records/role'

// What the user store holds while nobody is signed in.

export const emptyUser = (): UserInfo => ({
  id: '',
  userSig: '',
  isVisit: 1,
  usableMatchingCount: 0,
  doneTbTask: 0,
  isYcNew: 0,
  adolescentStatus: 0,
  isSetPassword: false,
  usableQib: 0,
  usableStar: 0,
  qibBg: '',
  friendCount: 0,
  loginTypes: [],
  userRole: null,
  planet: null,
  doneNewTask: 0,
  txImStatus: '',
  txImStatusText: '',
  isIosExamine: 0,
  isAdult: null,
  authStatus: 0,
  newBieSwitch: 0,
  isNew: false,
  realNameAuthInfo: { authStatus: 0, realName: '', idCardNo: '', age: 0, isAdult: true },
})

export const emptyDictionary = (): Dictionary => ({
  qibBg: '',
  dayMatchingCount: 10,
  defaultPostType: 2,
  guoyiPlanetId: '',
  guoyiRoleCategory1: '',
  isIosExamine: 0,
  matchingQib: 1,
  maxTopicCount: 10,
  tyroVideoUrl: '',
  isOpenVido: 0,
  termDictList: [],
  matchConfig: {},
  greetList: [],
})

export const emptyRole = (): UserRole => ({
  channel: '',
  deviceCreatedAt: '',
  deviceId: '',
  userCreatedAt: '',
  id: '',
  roleHeadIcon: '',
  roleId: '',
  roleName: '',
  userId: '',
  userNum: '',
  pid: '',
  roleDescr: '',
  isAdmin: '',
})

export const emptyPlanet = (): Planet => ({
  descr: '',
  headBg: '',
  icon: '',
  id: '',
  name: '',
  notice: '',
  heat: 0,
  postCount: 0,
  userCount: 0,
  isNewUserPlanet: 0,
  roleIds: [],
  postTypeList: [],
})
