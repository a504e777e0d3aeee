import { globalData } from '@/base/global-data'
import { ensureUserTables } from '@/messaging/store/bootstrap'
import { repairInvalidC2CMessageConversations } from '@/messaging/sync/repair'
import { useUserStore } from '@/stores/user'
import { tellSignedIn } from '../session'
import { refreshUnreadSummary } from '../unread-summary'

const POLL_EVERY = 30_000

let poll: ReturnType<typeof setInterval> | undefined

/** What only the back end counts is asked for again and again while somebody is signed in. */
function startUnreadPoll() {
  clearInterval(poll)
  poll = setInterval(() => {
    if (globalData.loginStatus > 0) refreshUnreadSummary().catch(() => {})
  }, POLL_EVERY)
}

/** Upkeep and periodic work, after the start-up that the launch itself has made. */
export async function followUp() {
  if (useUserStore().user.id) {
    await ensureUserTables()
    await repairInvalidC2CMessageConversations()
  }
  startUnreadPoll()
  if (globalData.loginStatus > 0) tellSignedIn()
}
