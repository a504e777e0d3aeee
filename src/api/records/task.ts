import type { Flag } from './common'

/** A daily task. */
export interface Task {
  id: string
  code: string
  title: string
  subTitle: string
  experience: number
  activityNum: number
  qib: number
  gift: number
  doCount: number
  needCount: number
  status: number
  statusText: string
}

export interface RewardedTask extends Task {
  updateUserRoleLevel: boolean
  newLevel: number
  /** What the new level brings, if anything. */
  cardName?: string
  cardIcon?: string
}

export interface TaskBox {
  id: string
  activityNum: number
  status: number
  giftIcon: string
  giftName: string
  giftNum: number
  qib: number
  subTitle: string
}

export interface SignIn {
  /** 1 open, 3 signed in today. */
  status: number
  statusText: string
  isEnableOneSign: Flag
}

export interface GuidedTaskGroup {
  groupTitle: string
  /** 3 done. */
  groupStatus: number
  groupStatusText: string
  tbTaskList: { id: string; title: string; status: number; statusText: string; qib: number }[]
}

/** A day of the newbie period. */
export interface NewbieDay {
  day: number
  isUnLock: Flag
  isFinish: Flag
  taskList: NewbieTask[]
}

export interface NewbieTask {
  type: number
  name: string
  desc: string
  qibNum: number
  finishNum: number
  totalNum: number
  status: number
  rewardStatus: number
}

export interface SevenDayTasks {
  taskList: NewbieDay[]
  receiveFinishAllTaskReward: Flag
  qibNum: number
}

/** A level with the experience needed in all to reach it. */
export interface Level {
  level: number
  experience: number
  description: string
}

export interface LevelTask {
  text: string
  experience: number
  num: number
}

export interface TaskBadge {
  /** 0: signed in. */
  signinBadge: number
  dayDoneCount: number
  dayTaskCount: number
}
