export interface SyncProgress {
  step: string
  /** 0 to 100. */
  progress: number
  isFirstSync: boolean
  /** The chat list has changed and should be drawn again. */
  shouldRefreshUI?: boolean
}

export type ReportProgress = (step: string, progress: number, shouldRefreshUI?: boolean) => void
