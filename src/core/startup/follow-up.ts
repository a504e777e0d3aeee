import { globalData } from '@/base/global-data'
import { ensureUserTables } from '@/messaging/store/bootstrap'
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

async function keepUp() {
  const { repairInvalidC2CMessageConversations } = await import('@/messaging/sync/repair')
  await repairInvalidC2CMessageConversations()
}

/** Once for each start of the process, whichever attempt has brought the app up: nothing that fails here ends the rest. */
export async function followUp() {
  startUnreadPoll()
  if (globalData.loginStatus <= 0) return
  const { id } = useUserStore().user
  await ensureUserTables().catch(() => {}) // whoever needs them makes them then
  if (id !== useUserStore().user.id) return
  tellSignedIn()
  await keepUp().catch(error => console.warn('Misfiled messages wait for the next start', error))
}
