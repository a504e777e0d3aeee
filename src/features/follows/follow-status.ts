import { FollowStatus } from '@/base/enums'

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
