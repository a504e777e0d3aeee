import { session } from '@/api/session'
import { CustomMessageType as Kind } from '@/base/enums'
import { readExtra, writeExtra } from '@/base/read-extra'
import { receiverColumns, senderColumns, type RoleRef } from '@/messages/roles'
import type { Speaker } from './context'

export interface CustomDataParts {
  roleType: number
  imMsgZovType: number
  fromRole: Speaker
  toRole?: RoleRef
  /** JSON text, plain or URI-encoded. */
  extraStr?: string
  /** Laid over `extraStr`, which keeps its encoding. */
  extraData?: Record<string, unknown>
  /** In groups: the mentioned accounts joined by ",", or "aiteall". */
  aitestr?: string
}

export type CustomDataBuilder = (parts: CustomDataParts) => string

export const speakerRole = (speaker: Speaker): RoleRef =>
  'userroleid' in speaker
    ? {
        userHeadIcon: speaker.avatar,
        userNum: speaker.usernum,
        userRoleId: speaker.userroleid,
        userRoleName: speaker.userrolename,
        pid: speaker.userpid,
      }
    : (speaker as RoleRef)

const isEncoded = (extra: string) => /^%7b/i.test(extra)

function mergeExtra(extra: string, more: Record<string, unknown>) {
  if (!Object.keys(more).length) return extra
  const merged = { ...readExtra(extra), ...more }
  return isEncoded(extra) ? writeExtra(merged) : JSON.stringify(merged)
}

/** The claims of these packets are told to their sender's account. */
const namesAccount = (kind: number) => kind === Kind.RED_PACKET || kind === Kind.RED_PACKET_CUSTOM

/** What travels beside the content of each message: who speaks to whom, and the data of its kind. */
export function buildCloudCustomData({
  roleType,
  imMsgZovType,
  fromRole,
  toRole = {},
  extraStr = '{}',
  extraData = {},
  aitestr,
}: CustomDataParts) {
  const { userHeadIcon = '', userNum = '', userRoleId = '', userRoleName = '', pid = '' } = toRole
  return JSON.stringify({
    fromRoleType: roleType,
    imMsgZovType,
    ...senderColumns(speakerRole(fromRole)),
    ...receiverColumns({ userHeadIcon, userNum, userRoleId, userRoleName, pid }),
    extra: mergeExtra(extraStr, extraData),
    ...(namesAccount(imMsgZovType) && { fromUserId: session.userId() }),
    aitestr,
  })
}
