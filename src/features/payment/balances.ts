import { userApi } from '@/api'
import { useUserStore } from '@/stores/user'

/** Reads both balances into the user store. */
export async function readBalances() {
  const { user, setUser } = useUserStore()
  const { id } = user
  const { data } = await userApi.queryWallet()
  if (user.id !== id) return
  setUser({ usableQib: Number(data.usableQib) || 0, usableStar: Number(data.usableStar) || 0 })
}

/** The same for who can do with the known ones. Answers whether they are of now. */
export const refreshBalances = () =>
  readBalances().then(
    () => true,
    () => false,
  )
