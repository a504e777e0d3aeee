/*
 * Answers calls about friendships that have been made: finding them, following, ending, the peer's
 * profile and the remark. Each side has a row of its own in friends, with its own isFollow and
 * remark, and an ended friendship keeps its rows with endedAt set. Queries for living friendships
 * must therefore test endedAt themselves. The reading handlers pass their where clause to
 * friendRelations, in which owner is the caller's side and friend the other.
 */
import { friendRows } from '@/api/operations/friends'
import { profileRows } from '@/api/operations/profile'
import { CustomMessageType } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { flag, pageOf, text, whole } from '../arguments'
import { endFriendship, friendRelations } from './friends'
import { friendshipLevel } from './friendship-levels'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { immersionState } from '../immersion/theaters'
import { roleMute } from '../moderation/mutes'
import { own } from '../own'
import { ownPair } from './own-pair'
import { shieldStatus } from './shields'
import { userRole, userRoleRow } from '../roles/user-roles'

/**
 * Changes the caller's row alone, so following is one-sided. updatedAt moves along, which lets
 * getFriendList report the change to an app that asks for what is newer than a given time. If no
 * row matches, there is no living friendship to follow.
 */
function setFollow(isFollow: boolean, { userRoleIdTo }: { userRoleIdTo?: unknown }, { database, roleId }: Call) {
  const changed = database.run(
    'update friends set isFollow = ?, updatedAt = ? where userRoleId = ? and friendRoleId = ? and endedAt is null',
    isFollow,
    Date.now(),
    roleId,
    text(userRoleIdTo),
  )
  if (!changed) throw new Refusal('你们还不是好友')
}

export const relations = answer(friendRows, {
  // Lists the friends of all roles of the account, not just of the calling one. A flag of 0 lets
  // everybody through the comparison, 1 just those followed. The app sends seconds while the
  // column holds milliseconds, so 1700 is compared as 1700000.
  getFriendList: (args, { database, account }) =>
    pageOf(
      friendRelations(
        database,
        `where owner.userId = ? and endedAt is null and isFollow >= ? and friends.updatedAt >= ?
         order by friends.createdAt, friends.id`,
        account.id,
        flag(args.isFollow),
        whole(args.updatedAt) * 1000,
      ),
      args,
    ),

  // The text may stand anywhere in the name or remark, but a pid has to match as a whole. Followed
  // friends come first.
  searchFriendList(args, { database, roleId }) {
    const page = pageOf(
      friendRelations(
        database,
        `where owner.id = ?1 and endedAt is null and (instr(friendRole.name, ?2) or instr(remark, ?2) or friend.pid = ?2)
         order by isFollow desc, friendRole.name, friends.id`,
        roleId,
        text(args.roleName),
      ),
      args,
    )
    return { ...page, extData: { totalNum: page.totalNum } }
  },

  /** By its id also after it ended: the app then learns between whom it was. */
  getFriendDetail({ id, userRoleIdFrom, userRoleIdTo }, call) {
    const { database, account, checked } = call
    checked(id)
    // The id may be that of either side's row; the exists clause leads from the peer's row to the
    // caller's. If both roles belong to the account, both rows match, and the order puts the one
    // asked for first. Without an id, the pair finds a living friendship only.
    const [relation] = text(id)
      ? friendRelations(
          database,
          `where owner.userId = ?1 and (friends.id = ?2 or exists (
             select 1 from friends as other where other.id = ?2 and other.userRoleId = friends.friendRoleId
               and other.friendRoleId = friends.userRoleId))
           order by friends.id = ?2 desc`,
          account.id,
          text(id),
        )
      : friendRelations(
          database,
          'where owner.id = ? and friend.id = ? and endedAt is null',
          ...ownPair(call, userRoleIdFrom, userRoleIdTo),
        )
    return relation ?? null
  },

  deleteFriend({ userRoleIdTo }, call) {
    const { database, messaging, account, roleId } = call
    const peer = text(userRoleIdTo)
    const friendIds = endFriendship(database, roleId, peer)
    // Stops before the peer is looked up with a non-null assertion and before either app is told
    // anything.
    if (!friendIds.length) throw new Refusal('你们还不是好友')
    const friend = userRoleRow(database, peer)!
    // Both apps remove the conversation: a pin must not bring it back.
    const forgotten = { id: genR2RSid([roleId, peer]), isDelete: 1, isPinned: 0 } as const
    for (const userId of [account.id, friend.userId]) messaging.setSessionState(userId, forgotten)
    // Without role fields: the app files it nowhere and removes the friend.
    messaging.sendAs(account.id, {
      userID: friend.userId,
      text: JSON.stringify({ type: 'deleteFriend', friendIds }),
      customData: { imMsgZovType: CustomMessageType.FRIEND_DELETE },
    })
  },

  followUser: (args, call) => setFollow(true, args, call),
  unfollowUser: (args, call) => setFollow(false, args, call),

  queryFriendProfile({ targetUserRoleId }, { database, roleId }) {
    const target = userRole(database, text(targetUserRoleId))
    if (!target) throw new Refusal('该角色不存在')
    // This marks the level as told to the caller, so a later queryFriendShipLevelUpInfo raises no
    // flag for it. Between roles that are not friends it is null, and so is friendInteractInfo.
    const friendInteract = friendshipLevel(database, roleId, target.id)
    return {
      shieldStatus: shieldStatus(database, roleId, target.id),
      imMuteInfo: roleMute(database, roleId),
      immersionInfo: immersionState(database, roleId, target.id),
      friendInteractInfo: friendInteract && { imageUrl: friendInteract.imageUrl },
      friendInteract,
      myRoleDetail: userRole(database, roleId)!,
      targetRoleDetail: target,
    }
  },
})

export const remarks = answer(profileRows, {
  updateRoleNameBRemark({ friendId, roleNameBRemark }, call) {
    const missing = '你们还不是好友'
    const { id, endedAt } = own(call, 'friends', friendId, { missing })
    // An ended friendship still has its row, so finding one is not enough; the refusal uses the
    // same words as for a missing row.
    if (endedAt) throw new Refusal(missing)
    const remark = text(roleNameBRemark, 30)
    call.database.run('update friends set remark = ?, updatedAt = ? where id = ?', remark, Date.now(), id)
  },
})
