import { friendRows } from '@/api/operations/friends'
import { profileRows } from '@/api/operations/profile'
import { CustomMessageType, FriendAddSource, ResultCode } from '@/base/enums'
import { ownsRole } from '../accounts'
import { flag, pageOf, text, whole } from '../arguments'
import { askForFriendship, friendRequests, RequestStatus, settleRequest } from '../friend-requests'
import { areFriends, endFriendship, friendRelations } from '../friends'
import { friendshipInfo, friendshipLevel, milestones } from '../friendship-levels'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { checkNotMuted, roleMute } from '../mutes'
import { notifyRoles } from '../notices-between-roles'
import { checkNotShielded, shieldStatus } from '../shields'
import { selectUserRoles, userRole, userRoleRecords } from '../user-roles'

const LONGEST_WORDING = 50
const RECEIVED = 1
const SENT = 2

/** One of the two roles is the caller's own: that one comes first. */
function ownPair({ database, account }: Call, one: unknown, other: unknown): [own: string, peer: string] {
  const [first, second] = [text(one), text(other)]
  if (ownsRole(database, account.id, first)) return [first, second]
  if (ownsRole(database, account.id, second)) return [second, first]
  throw new Refusal('您没有权限', ResultCode.NO_AUTHC)
}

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

const requests = answer(friendRows, {
  friendApply(args, call) {
    const { database, roleId: from } = call
    const to = text(args.userRoleIdTo)
    const addWording = text(args.addWording)
    const [target] = selectUserRoles(database, 'where userRoles.id = ?', to)
    if (!target || target.isHide) throw new Refusal('该角色不存在')
    if (to === from) throw new Refusal('不能添加自己为好友')
    if ([...addWording].length > LONGEST_WORDING) throw new Refusal(`验证信息不能超过${LONGEST_WORDING}字`)
    checkNotMuted(database, from)
    checkNotShielded(database, from, to, '添加好友')
    if (areFriends(database, from, to)) throw new Refusal('你们已经是好友了')

    askForFriendship(database, {
      from,
      to,
      addWording,
      addSource: whole(args.addSource, FriendAddSource.MANUAL_SEARCH),
    })
    notifyRoles(call, { from, to, kind: CustomMessageType.FRIEND_REQUEST, text: addWording })
    call.addToReply('message', '好友申请已发送')
  },

  friendApplyAgree({ friendId }, call) {
    const { from, to } = settleRequest(call.database, call.account.id, text(friendId), RequestStatus.ACCEPTED)
    notifyRoles(call, {
      from: to,
      to: from,
      kind: CustomMessageType.C2C_NOTICE,
      text: '我通过了你的好友请求，现在可以开始对戏了',
    })
  },

  friendApplyReject: ({ friendId }, { database, account }) =>
    void settleRequest(database, account.id, text(friendId), RequestStatus.REFUSED),

  friendApplyIgnore: ({ friendId }, { database, account }) =>
    void settleRequest(database, account.id, text(friendId), RequestStatus.IGNORED),

  zovFriendAllIgnore: (_, { database, account }) =>
    void database.run(
      `update friendRequests set status = ?, isRead = 1, updatedAt = ?
       where status = ? and userRoleIdTo in (select id from userRoles where userId = ?)`,
      RequestStatus.IGNORED,
      Date.now(),
      RequestStatus.OPEN,
      account.id,
    ),

  getFriendReqList(args, { database, account }) {
    const type = whole(args.reqType)
    const status = whole(args.reqStatus)
    return pageOf(
      friendRequests(
        database,
        account.id,
        `((?1 <> ${SENT} and receiver.userId = ?2) or (?1 <> ${RECEIVED} and sender.userId = ?2)) and ?3 in (0, status)`,
        type,
        account.id,
        status,
      ),
      args,
    )
  },
})

const relations = answer(friendRows, {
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
    const { database, account } = call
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
    if (!friendIds.length) throw new Refusal('你们还不是好友')
    const [friend] = selectUserRoles(database, 'where userRoles.id = ?', peer)
    // Without role fields: the app files it nowhere and removes the friend.
    messaging.sendAs(account.id, {
      userID: friend!.userId,
      text: JSON.stringify({ type: 'deleteFriend', friendIds }),
      customData: { imMsgZovType: CustomMessageType.FRIEND_DELETE },
    })
  },

  followUser: (args, call) => setFollow(true, args, call),
  unfollowUser: (args, call) => setFollow(false, args, call),

  queryFriendProfile({ targetUserRoleId }, { database, roleId }) {
    const target = userRole(database, text(targetUserRoleId))
    if (!target) throw new Refusal('该角色不存在')
    const friendInteract = friendshipLevel(database, roleId, target.id)
    return {
      shieldStatus: shieldStatus(database, roleId, target.id),
      imMuteInfo: roleMute(database, roleId),
      immersionInfo: null,
      friendInteractInfo: friendInteract && { imageUrl: friendInteract.imageUrl },
      friendInteract,
      myRoleDetail: userRole(database, roleId)!,
      targetRoleDetail: target,
    }
  },
})

const levels = answer(friendRows, {
  queryFriendShipLevelUpInfo: ({ userRoleIdA, userRoleIdB }, call) =>
    friendshipLevel(call.database, ...ownPair(call, userRoleIdA, userRoleIdB)),

  queryFriendShipInfo({ userRoleIdA, userRoleIdB }, call) {
    ownPair(call, userRoleIdA, userRoleIdB)
    return friendshipInfo(call.database, text(userRoleIdA), text(userRoleIdB))
  },

  queryFriendShipRuleNode: () => ({ dataList: milestones }),

  /** Type 1: what B gave A; 2: what A gave B. */
  queryFriendShipGiftList({ userRoleIdA, userRoleIdB, type }, call) {
    ownPair(call, userRoleIdA, userRoleIdB)
    const [a, b] = [text(userRoleIdA), text(userRoleIdB)]
    const [giver, receiver] = whole(type, 1) === 1 ? [b, a] : [a, b]
    const given = call.database.all<{
      giftId: string
      giftName: string
      imageUrl: string
      giftNum: number
      qib: number
    }>(
      `select giftId, giftName, icon as imageUrl, sum(giftCount) as giftNum, sum(worth) as qib
       from giftLogs join gifts on gifts.id = giftId where userRoleIdFrom = ? and userRoleIdTo = ?
       group by giftId order by qib desc`,
      giver,
      receiver,
    )
    return {
      giftDetailList: given.map(({ qib: _, ...gift }) => gift),
      totalGiftNum: given.reduce((sum, { giftNum }) => sum + giftNum, 0),
      totalQib: given.reduce((sum, { qib }) => sum + qib, 0),
    }
  },
})

const people = answer(friendRows, {
  /** By name or public id; an exact hit comes first. */
  searchUserRoleUnified(args, { database, roleId }) {
    const keyword = text(args.keyword, 50)
    if (!keyword) return pageOf([], args)
    const page = pageOf(
      selectUserRoles(
        database,
        `where not isHide and userRoles.id <> ?1 and (instr(lower(name), lower(?2)) or pid = ?2)
         order by pid = ?2 desc, name = ?2 desc, experience desc, userRoles.id`,
        roleId,
        keyword,
      ),
      args,
    )
    return {
      ...page,
      dataList: userRoleRecords(database, page.dataList).map(role => ({
        ...role,
        isFriend: areFriends(database, roleId, role.id) ? 1 : 0,
      })),
    }
  },
})

const remarks = answer(profileRows, {
  updateRoleNameBRemark({ friendId, roleNameBRemark }, { database, account }) {
    const changed = database.run(
      `update friends set remark = ?, updatedAt = ?
       where id = ? and endedAt is null and userRoleId in (select id from userRoles where userId = ?)`,
      text(roleNameBRemark, 30),
      Date.now(),
      text(friendId),
      account.id,
    )
    if (!changed) throw new Refusal('你们还不是好友')
  },
})

export const friends = [requests, relations, levels, people, remarks].flat()
