import { reactive } from 'vue'
import { chatApi } from '@/api'
import { countEvent } from '@/api/count-event'
import type { FriendApplication } from '@/api/records/friend'
import { FriendApplyStatus } from '@/base/enums'
import { events } from '@/host/events'
import { toast } from '@/host/notices'

/** What the user has answered since the app started, by request: lists that were read before show it too. */
const answers = reactive(new Map<string, number>())

export const statusOf = ({ id, status }: Pick<FriendApplication, 'id' | 'status'>) => answers.get(String(id)) ?? status

/** Shows the answer at once, and takes it back when the back end refuses it. */
async function answer(requestId: string, status: number, send: typeof chatApi.friendApplyAgree) {
  if (answers.has(requestId)) return false
  answers.set(requestId, status)
  try {
    await send({ friendId: requestId })
    return true
  } catch {
    answers.delete(requestId)
    return false
  }
}

/** Answers whether it succeeded; the user has been told either way. */
export async function acceptRequest(requestId: string) {
  if (!(await answer(requestId, FriendApplyStatus.ACCEPTED, chatApi.friendApplyAgree))) return false
  countEvent('AddRelation')
  events.emit('DONE_ACCEPT_ADD_FRIEND')
  toast('添加好友成功')
  return true
}

export async function ignoreRequest(requestId: string) {
  if (await answer(requestId, FriendApplyStatus.IGNORED, chatApi.friendApplyIgnore)) toast('您已忽略好友申请')
}
