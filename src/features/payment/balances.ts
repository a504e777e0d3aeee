import { userApi } from '@/api'
import { useUserStore } from '@/stores/user'

/** Reads both balances into the user store. Without an answer the known ones stay. */
export async function refreshBalances() {
  const { user, setUser } = useUserStore()
  const { id } = user
  const reply = await userApi.queryWallet().catch(() => undefined)
  if (!reply?.data || user.id !== id) return
  const { usableQib, usableStar } = reply.data
  setUser({ usableQib: Number(usableQib) || 0, usableStar: Number(usableStar) || 0 })
}
