import { session } from '@/api/session'
import { genR2RSid } from '@/base/ids'
import { useUserStore } from '@/stores/user'
import { database } from './store/database'
import { signedInAccount } from './sync/account'

/** The friends with whom a role has a conversation, the latest first. */
export async function listFriendConversationPeers(userRoleId = session.roleId()) {
  const { items } = await database.queryItems({
    tableName: 'conversation',
    where: "meUserRoleId = ? and conversationID != 'C2Cadministrator'",
    args: [userRoleId],
  })
  const friends = new Set(useUserStore().friend.sids)
  return items
    .filter(({ id }) => friends.has(id))
    .map(({ conversationID, peerPid, peerUserHeadIcon, peerUserNum, peerUserRoleId, peerUserRoleName, lastTime }) => ({
      peerUserId: conversationID.replace(/^C2C/, ''),
      peerPid,
      peerUserHeadIcon,
      peerUserNum,
      peerUserRoleId,
      peerUserRoleName,
      lastTime,
    }))
}

/** The groups that a role is in, the latest first. */
export async function listGroupsOfRole(userRoleId: string) {
  const { items: members } = await database.queryItems({
    tableName: 'groupmember',
    where: 'userroleid = ?',
    args: [userRoleId],
  })
  const ids = members.map(({ groupid }) => groupid)
  const where = 'isdel = 0 and id in (select value from json_each(?))'
  return (await database.queryItems({ tableName: 'group', where, args: [JSON.stringify(ids)] })).items
}

/** Tells the app who the account's friends are, as far as the device knows them. */
export async function loadFriends() {
  const { friend, setFriend } = useUserStore()
  const account = signedInAccount()
  const pairs = await account.answer(account.database.queryFriendPairs())
  const sids = pairs.map(({ userRoleIdA, userRoleIdB }) => genR2RSid([userRoleIdA, userRoleIdB]))
  if (sids.join() !== friend.sids.join()) setFriend({ sids })
}
