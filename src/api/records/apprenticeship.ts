import type { Flag } from './common'

export interface MasterInfo {
  masterUserId: string
  masterUserRoleId: string
  masterRoleName: string
  masterRoleHeadIcon: string
  masterPid: string
  masterRoleLevel: number
  masterValue: number
}

export interface DiscipleInfo {
  discipleUserId: string
  discipleUserRoleId: string
  discipleRoleName: string
  discipleRoleHeadIcon: string
  disciplePid: string
  discipleRoleLevel: number
}

export interface MasterDiscipleRelation {
  masterInfo: MasterInfo
  discipleInfo: DiscipleInfo
  masterValue: number
  guardValue: number
  becomeMasterTime: string
  companionDays: number
}

export interface Disciple extends DiscipleInfo {
  masterDiscipleId: string
  becomeMasterTime: string
  guardValue: number
  bondGiftImage: string
  identityLabel: string
  apprenticeshipOrder: number
  /** 1 active, 2 leaving. */
  status: number
  dissolveEndTime: string
  dissolveType: number
}

export type MasterGuard = DiscipleInfo & { identityLabel: string; apprenticeshipOrder: number; guardValue: number }

export interface MasterGift {
  senderUserRoleId: string
  senderRoleName: string
  senderRoleHeadIcon: string
  senderPid: string
  giftImage: string
  giftName: string
  giftNum: number
  giftTime: string
  identityLabel?: string
  apprenticeshipOrder?: number
}

export interface MasterValueGain {
  giftName: string
  giftNum: number
  receiveTime: string
  masterValueChange: number
}

/** A role's master with the fellow apprentices, or the role as master with its own. */
export interface MasterHousehold {
  masterInfo: MasterInfo & { usedDiscipleCount: number; totalDiscipleCount: number }
  discipleList: DiscipleInfo[]
}

/** Whether the own role may become the master or the apprentice of another. */
export interface ApprenticeOptions {
  isCanDiscipleHim: Flag
  isCanMasterHim: Flag
  isMyMaster: Flag
  /** 2004: no seat is free. */
  canNotDiscipleHimReasonCode: number
}

export interface ApprenticeDeclaration {
  declarationId: string
  userId: string
  userRoleId: string
  userNum: string
  userRoleName: string
  pid: string
  avatarUrl: string
  signature: string
  createdAt: string
  publishTime: string
  declarationContent: string
  characterCategoryThree: string
  emptySlotCount: number
  unread: Flag
  masterValue: number
  fameValue: number
  masterFameValue: number
}

export interface ApprenticeConditions {
  canApply: boolean
  message: string
  conditions: { conditionName: string; satisfied: boolean }[]
}

export interface ApprenticeTexts {
  masterDiscipleDescription: string
  masterDescription: string
}
