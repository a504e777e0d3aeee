import type { HandOvers } from './hand-overs'

/**
 * Types of the stored values, by key. Per-user keys end (or begin) with the account id and are not listed.
 * The texts are fixed, misspellings included: devices in use hold them.
 * What pages leave for one another goes through `handOver`.
 */
export interface StoredValues extends Record<keyof HandOvers, never> {
  theme: 'light' | 'dark'
  loginUser: LoginInfo | null
  loginTimInfo: MessagingCredentials | null
  /** MB and seconds. */
  videoLimit: { videoSizeLimit: number; videoDurationLimit: number }
  [key: string]: any
}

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
