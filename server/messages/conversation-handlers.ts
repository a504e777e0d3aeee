import { messageRows } from '@/api/operations/messages'
import { ReadMarkerType } from '@/base/enums'
import { flag, text, whole } from '../arguments'
import { RECEIVED } from '../friends/friend-requests'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { markNoticesRead } from '../notices/readings'
import { isOwnChat } from './own-chat'

/** What the user has read, by `ReadMarkerType`. */
const readers: Record<number, (call: Call, userId: string) => void> = {
  [ReadMarkerType.SYSTEM]: ({ messaging }, userId) => messaging.markRead(userId, 'C2Cadministrator'),
  [ReadMarkerType.ACTIVITY]: ({ database }, userId) => markNoticesRead(database, userId, 'activities'),
  [ReadMarkerType.FRIEND_REQUESTS]: ({ database }, userId) =>
    void database.run(`update friendRequests set isRead = 1 where ${RECEIVED}`, userId),
  [ReadMarkerType.GROUP_NOTICES]: ({ database }, userId) => markNoticesRead(database, userId, 'groups'),
  // How far the user has read in a chat, the app tells the messaging service.
  [ReadMarkerType.GROUP_CHAT]() {},
  [ReadMarkerType.C2C_CHAT]() {},
  [ReadMarkerType.C2C_GREETING]() {},
}

export const conversations = answer(messageRows, {
  newReadMessage({ msgType }, call) {
    const { id } = call.account
    const read = readers[whole(msgType)]
    if (!read) throw new Refusal('参数错误')
    read(call, id)
  },

  setconversationstate({ id, isDelete, isPinned, isMuted }, call) {
    const session = text(id)
    const given = (value: unknown) => (value === undefined || value === null ? undefined : flag(value))
    if (!isOwnChat(call, session)) throw new Refusal('该会话不存在')
    call.messaging.setSessionState(call.account.id, {
      id: session,
      isDelete: given(isDelete),
      isPinned: given(isPinned),
      isMuted: given(isMuted),
    })
  },

  getconversationstate: (_, { messaging, account }) => ({ dataList: messaging.sessionStates(account.id) }),
})
