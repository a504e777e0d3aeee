import { chatApi } from '@/api'
import { serviceTime } from '@/base/service-clock'
import { singleFlight } from '@/base/single-flight'
import { timeoutOrResolve } from '@/base/timing'
import { useRedDotStore } from '@/stores/red-dots'
import { useUserStore } from '@/stores/user'
import { loadFriends } from '../friend-peers'
import { friendStatusStep } from '../store/conversations'
import { readPosition, storePosition } from '../store/positions'
import { insertStep } from '../store/steps'
import { signedInAccount, type Account } from './account'

async function syncFriends(account: Account): Promise<void> {
  const { tables, userId, database } = account
  const startedAt = Math.floor(serviceTime())
  const lastSync = await readPosition(userId, 'friends')
  // Decided once: an emptied table needs the whole list to its last page.
  const onlyChanges = lastSync && (await database.queryItems({ tableName: 'friend', limitNum: 1 })).count
  const query = onlyChanges ? { pageSize: 100, updatedAt: lastSync } : { pageSize: 1000 }
  for (let pageNum = 1; ; pageNum++) {
    const { data } = await account.answer(chatApi.getFriendList({ ...query, pageNum }))
    if (!data?.dataList?.length) break
    await tables.batch([insertStep(tables, 'friend', data.dataList, 'replace'), friendStatusStep(tables)])
  }
  // The store was replaced meanwhile, and has got only the changes: it needs the whole list.
  if (onlyChanges && !(await readPosition(userId, 'friends'))) return syncFriends(account)
  await storePosition(userId, 'friends', startedAt)
  await loadFriends()
  useUserStore().setFriend({ isKnown: true })
}

/** Brings the friends that are new or have changed. One run at a time for each user. */
export async function syncfriendFromZovServer() {
  const account = signedInAccount()
  return singleFlight(`friends/${account.userId}`, () => syncFriends(account))
}

const LONGEST = 3000

/** To be awaited before chats are stored: as long as no friends are known, lists can't tell them from strangers. */
export async function learnFriends({ database }: Account) {
  const { count } = await database.queryItems({ tableName: 'friend', limitNum: 1 })
  if (!count) await timeoutOrResolve({ fn: () => syncfriendFromZovServer().catch(() => {}), timeout: LONGEST })
}

interface Unreadable {
  items: { isRead?: number | string }[]
}

const unreadAmong = ({ items }: Unreadable) => items.filter(({ isRead }) => Number(isRead) !== 1).length

export const updateFriendRequestCount = (requests: Unreadable) =>
  useRedDotStore().$patch({ friendRequest: unreadAmong(requests) })

export const updateFriendRequestZero = ({ items }: Unreadable) => {
  if (items.length) useRedDotStore().$patch({ friendRequest: 0 })
}

export const updateGroupCount = (notices: Unreadable) =>
  useRedDotStore().$patch({ groupActivity: unreadAmong(notices) })

export const updateGroupZero = () => useRedDotStore().$patch({ groupActivity: 0 })
