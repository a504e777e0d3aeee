/*
 * Lets a role invite a friend to a house, and tells either of the two later whether the invitation
 * still holds. Nothing marks a row as expired: the state is worked out from its age at every
 * query, so no clean-up has to run for it.
 */
import { homeRows } from '@/api/operations/homes'
import { DAY } from '@/base/durations'
import { text } from '../arguments'
import { checkFriendship } from '../friends/friends'
import { shieldStatus } from '../friends/shields'
import { answer, Refusal } from '../handler'
import { recordId } from '../ids'

const HOLDS = DAY
const InviteStatus = { VALID: 0, EXPIRED: 1 } as const

export const houseInvites = answer(homeRows, {
  saveInviteHome({ userHouseId, inviteUserRoleId }, { database, roleId }) {
    const guestRoleId = text(inviteUserRoleId)
    checkFriendship(database, roleId, guestRoleId)
    if (shieldStatus(database, roleId, guestRoleId)) throw new Refusal('无法邀请该好友')
    const house = text(userHouseId, 64)
    if (!house) throw new Refusal('房屋信息不完整')
    const id = recordId()
    const createdAt = Date.now()
    database.insert('houseInvites', { id, userRoleId: roleId, guestRoleId, userHouseId: house, createdAt })
    return { inviteId: id }
  },

  queryInviteHome({ inviteId }, { database, roleId, checked }) {
    checked(inviteId)
    // A role that is neither host nor guest finds no row and gets the same refusal as for an
    // unknown id.
    const invite = database.one<{ createdAt: number }>(
      'select createdAt from houseInvites where id = ?1 and ?2 in (userRoleId, guestRoleId)',
      text(inviteId),
      roleId,
    )
    if (!invite) throw new Refusal('该邀请不存在')
    // The comparison is strict, so an invitation that is exactly HOLDS old has expired.
    return { inviteStatus: Date.now() - invite.createdAt < HOLDS ? InviteStatus.VALID : InviteStatus.EXPIRED }
  },
})
