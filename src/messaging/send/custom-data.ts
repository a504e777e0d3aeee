import { readExtra, writeExtra } from '@/base/read-extra'
import { receiverColumns, senderColumns, type RoleRef } from '@/messages/roles'
import type { Speaker } from './context'

interface CustomDataParts {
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
  /** Further fields of the kind. */
  fields?: Record<string, unknown>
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

/** What travels beside the content of each message: who speaks to whom, and the data of its kind. */
export function buildCloudCustomData({
  roleType,
  imMsgZovType,
  fromRole,
  toRole = {},
  extraStr = '{}',
  extraData = {},
  aitestr,
  fields,
}: CustomDataParts) {
  const { userHeadIcon = '', userNum = '', userRoleId = '', userRoleName = '', pid = '' } = toRole
  return JSON.stringify({
    fromRoleType: roleType,
    imMsgZovType,
    ...senderColumns(speakerRole(fromRole)),
    ...receiverColumns({ userHeadIcon, userNum, userRoleId, userRoleName, pid }),
    extra: mergeExtra(extraStr, extraData),
    ...fields,
    aitestr,
  })
}
