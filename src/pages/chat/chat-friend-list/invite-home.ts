import { userApi } from '@/api'
import type { FriendRelation } from '@/api/records/friend'
import type { FriendListQuery } from '@/core/queries'
import { sendHouseInviteMessage } from '@/messages/kinds/invitations/send'
import { friendRoles } from '@/messages/roles'

type House = Pick<FriendListQuery, 'userHouseId' | 'houseName' | 'appearanceImage'>

/** Invites a friend to the user's house. Answers whether the invitation is out; a failure has been told. */
export async function inviteHome(friend: FriendRelation, house: House) {
  const { userHouseId = '', houseName = '', appearanceImage = '' } = house
  const { me: fromRole, peer: toRole } = friendRoles(friend)
  const { data } = await userApi.saveInviteHome({
    myUserRoleId: fromRole.userRoleId,
    userHouseId,
    inviteUserRoleId: toRole.userRoleId,
  })
  if (!data?.inviteId) return false
  const invite = { userHouseId, houseName, appearanceImage, inviteId: data.inviteId }
  await sendHouseInviteMessage({ toId: toRole.userId, fromRole, toRole, invite })
  return true
}
