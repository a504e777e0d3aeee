import { messageRows } from '@/api/operations/messages'
import { ReadMarkerType } from '@/base/enums'
import { flag, text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { markNoticesRead } from '../notices/readings'

/** What the user has read, by `ReadMarkerType`. */
const readers: Record<number, (call: Call, args: { groupId?: unknown }) => void> = {
  [ReadMarkerType.SYSTEM]: ({ messaging, account }) => messaging.markRead(account.id, 'C2Cadministrator'),
  [ReadMarkerType.ACTIVITY]: ({ database, account }) => markNoticesRead(database, account.id, 'activities'),
  [ReadMarkerType.FRIEND_REQUESTS]: ({ database, account }) =>
    void database.run(
      'update friendRequests set isRead = 1 where userRoleIdTo in (select id from userRoles where userId = ?)',
      account.id,
    ),
  [ReadMarkerType.GROUP_NOTICES]: ({ database, account }) => markNoticesRead(database, account.id, 'groups'),
  [ReadMarkerType.GROUP_CHAT]: ({ messaging, account }, { groupId }) => {
    if (/^\d+$/.test(text(groupId))) messaging.markRead(account.id, `GROUP${text(groupId)}`)
  },
  // Only the accounts of a one-to-one chat are named here. The app tells the messaging service which roles have talked.
  [ReadMarkerType.C2C_CHAT]: ({ account }) => void account,
  [ReadMarkerType.C2C_GREETING]: ({ account }) => void account,
}

export const conversations = answer(messageRows, {
  newReadMessage(args, call) {
    const read = readers[whole(args.msgType)]
    if (!read) throw new Refusal('参数错误')
    read(call, args)
  },

  setconversationstate({ id, isDelete, isPinned }, { messaging, account }) {
    const session = text(id, 100)
    const given = (value: unknown) => (value === undefined || value === null ? undefined : flag(value))
    if (!session) throw new Refusal('该会话不存在')
    messaging.setSessionState(account.id, { id: session, isDelete: given(isDelete), isPinned: given(isPinned) })
  },

  getconversationstate: (_, { messaging, account }) => ({ dataList: messaging.sessionStates(account.id) }),
})
