import { session } from '@/api/session'
import { events } from '@/host/events'
import { useRedDotStore } from '@/stores/red-dots'
import { database } from './store/database'

async function count() {
  const userId = session.userId()
  const none = { friends: 0, groups: 0, system: 0, strangers: 0 }
  const { friends, groups, system, strangers } = userId ? await database.queryUnreadTotals() : none
  // Another account has signed in meanwhile.
  if (userId !== session.userId()) return
  useRedDotStore().$patch({ friendChatUnread: friends + groups, msgSystem: system, kuolieChatUnread: strangers })
}

let counting: Promise<void> | undefined
let isStale = false

/** Counts anew; a change that comes meanwhile is counted after it, so that the last count is the newest. */
async function recount() {
  isStale = true
  counting ??= (async () => {
    while (isStale) {
      isStale = false
      await count().catch(() => {}) // the dots stay as they were
    }
    counting = undefined
  })()
  return counting
}

let isListening = false

/** Keeps the chat tab's red dots in step with the store, from now on and as long as the app runs. */
export function startUnreadTotals() {
  if (!isListening) {
    isListening = true
    for (const name of ['TIM_CONVERSATION_LIST_UPDATED', 'FRIEND_DELETE', 'chatUnreadDBUpdated'] as const)
      events.on(name, recount)
  }
  return recount()
}

/** Marks the greetings of roles that are not friends read. */
export async function clearStrangerUnread({ clearRedDot = true } = {}) {
  if (clearRedDot) useRedDotStore().$patch({ kuolieChatUnread: 0 })
  await database.clearStrangerUnread()
}
