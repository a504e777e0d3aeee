import type { Flag } from './common'

/** The staged play of two roles; `from` is the own side. */
export interface ImmersionState {
  theaterId: string
  storyId: string
  /** 1: the theater exists. */
  theaterCreateStatus: number
  storyStatus: number
  /** 1 while somebody edits the acts. */
  configStatus: number
  editingUserId: string
  totalActs: number
  /** 0 before the story starts. */
  currentActIndex: number
  currentActId: string
  currentActTitle: string
  currentActContent: string
  currentActBackgroundImage: string
  fromEnableStatus: Flag
  toEnableStatus: Flag
  fromStartStatus: Flag
  toStartStatus: Flag
  fromNextActStatus: Flag
  toNextActStatus: Flag
  fromEndStatus: Flag
  toEndStatus: Flag
}

export interface ImmersionAct {
  actId: string
  /** From 1. */
  orderIndex: number
  /** An `ActStatus`. */
  status: number
  title: string
  content: string
  backgroundImage: string
  /** A shade lies over the picture. */
  coverOverlay: boolean
}
