/** Between the current role and another one. */
export const FollowStatus = { FOLLOW: 0, FOLLOWED: 1, FOLLOW_BACK: 2, MUTUAL: 3 } as const
export type FollowStatus = (typeof FollowStatus)[keyof typeof FollowStatus]

export interface FollowInfo {
  /** 1: the current role follows the other. */
  followStatus?: number
  /** 1: the other follows the current role. */
  fansStatus?: number
  userRole?: { id?: string }
}

export function followStatusOf({ followStatus = 0, fansStatus = 0 }: FollowInfo): FollowStatus {
  if (followStatus === 1) return fansStatus === 1 ? FollowStatus.MUTUAL : FollowStatus.FOLLOWED
  return fansStatus === 1 ? FollowStatus.FOLLOW_BACK : FollowStatus.FOLLOW
}
