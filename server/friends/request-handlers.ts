/*
 * Takes a friend request from the asking to its answer, and finds people to ask. friendApply goes
 * through its refusals before it stores anything, then either accepts a request that came the
 * other way or notifies the other role. Single answers go through settleRequest, while
 * zovFriendAllIgnore settles all open ones in one statement. getFriendReqList shows the requests
 * of both directions.
 */
import { friendRows } from '@/api/operations/friends'
import { CustomMessageType, FriendAddSource, FriendApplyStatus } from '@/base/enums'
import { pageOf, text, textUpTo, whole } from '../arguments'
import { askForFriendship, friendRequests as requestsOf, openRequest, RECEIVED, settleRequest } from './friend-requests'
import { areFriends } from './friends'
import { answer, Refusal, type Call } from '../handler'
import { checkMaySpeak } from '../moderation/mutes'
import { keepPace } from '../moderation/pace'
import { notifyRoles } from '../messages/notices-between-roles'
import { checkNotShielded } from './shields'
import { IS_PLAYED, selectUserRoles, userRoleRecords, userRoleRow } from '../roles/user-roles'
import { countBetween } from '../tasks/progress'

/** By `reqType`. */
const [ONLY_RECEIVED, ONLY_SENT] = [1, 2]

/**
 * The notice runs against the request: from and to are swapped because the role that was asked now
 * speaks to the one that asked.
 */
function acceptRequest(call: Call, requestId: unknown) {
  const { from, to } = settleRequest(call, requestId, FriendApplyStatus.ACCEPTED)
  notifyRoles(call, {
    from: to,
    to: from,
    kind: CustomMessageType.C2C_NOTICE,
    text: '我通过了你的好友请求，现在可以开始对戏了',
  })
}

export const requests = answer(friendRows, {
  friendApply(args, call) {
    const { database, roleId: from } = call
    const to = text(args.userRoleIdTo)
    const addWording = textUpTo(50, args.addWording, '验证信息')
    const target = userRoleRow(database, to)
    // A hidden role gets the same words as a missing one, so the answer doesn't give away that it
    // exists.
    if (!target || target.isHide) throw new Refusal('该角色不存在')
    if (to === from) throw new Refusal('不能添加自己为好友')
    checkMaySpeak(database, from)
    checkNotShielded(database, from, to, '添加好友')
    if (areFriends(database, from, to)) throw new Refusal('你们已经是好友了')
    // Stands behind the refusals, so a request turned down above does not get this far, and before
    // the first write.
    keepPace(call, call.account.id)

    askForFriendship(database, {
      from,
      to,
      addWording,
      addSource: whole(args.addSource, FriendAddSource.MANUAL_SEARCH),
    })
    countBetween(call, from, to, 'askFriend', to)
    // Who asks somebody that has asked as well says yes.
    const theirs = openRequest(database, to, from)
    // If B asked A earlier and A now asks B, B's request is the one accepted. B then gets the
    // notice of a yes instead of a new request.
    if (theirs) acceptRequest(call, theirs.id)
    else notifyRoles(call, { from, to, kind: CustomMessageType.FRIEND_REQUEST, text: addWording })
    call.addToReply('message', theirs ? '添加好友成功' : '好友申请已发送')
  },

  friendApplyAgree: ({ friendId }, call) => acceptRequest(call, friendId),

  friendApplyReject: ({ friendId }, call) => void settleRequest(call, friendId, FriendApplyStatus.REJECTED),

  friendApplyIgnore: ({ friendId }, call) => void settleRequest(call, friendId, FriendApplyStatus.IGNORED),

  // Goes by the account rather than by the calling role. Just pending requests match, so those
  // accepted or rejected before keep their status.
  zovFriendAllIgnore: (_, { database, account }) =>
    void database.run(
      `update friendRequests set status = ?2, isRead = 1, updatedAt = ?3 where status = ?4 and ${RECEIVED}`,
      account.id,
      FriendApplyStatus.IGNORED,
      Date.now(),
      FriendApplyStatus.PENDING,
    ),

  getFriendReqList(args, { database, account }) {
    const type = whole(args.reqType)
    const status = whole(args.reqStatus)
    // A type of 1 switches off the sent half, 2 the received half, and another value leaves both
    // on. A status of 0 is itself in the list (0, status), so it matches requests of every status.
    return pageOf(
      requestsOf(
        database,
        account.id,
        `((?2 <> ${ONLY_SENT} and ${RECEIVED}) or (?2 <> ${ONLY_RECEIVED} and sender.userId = ?1)) and ?3 in (0, status)`,
        account.id,
        type,
        status,
      ),
      args,
    )
  },
})

export const people = answer(friendRows, {
  /** By name or public id; an exact hit comes first. */
  searchUserRoleUnified(args, { database, roleId }) {
    const keyword = text(args.keyword, 50)
    // An empty keyword would be found in every name, so it gets an empty page instead.
    if (!keyword) return pageOf([], args)
    // The search inside names ignores case, the exact comparison that ranks them does not: "Ann"
    // finds "joanna" too, but lifts just a role named "Ann" to the top.
    const page = pageOf(
      selectUserRoles(
        database,
        `where not isHide and ${IS_PLAYED} and userRoles.id <> ?1 and (instr(lower(name), lower(?2)) or pid = ?2)
         order by pid = ?2 desc, name = ?2 desc, experience desc, userRoles.id`,
        roleId,
        keyword,
      ),
      args,
    )
    // Friendship is looked up after paging, so just for the roles on this page.
    return {
      ...page,
      dataList: userRoleRecords(database, page.dataList).map(role => ({
        ...role,
        isFriend: areFriends(database, roleId, role.id) ? 1 : 0,
      })),
    }
  },
})
