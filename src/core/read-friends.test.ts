import { lostNetwork } from '@/api/failures'
import { useNewUser } from '@/messaging/fixture'
import { expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { phone } from '@/host/phone'
import { useUserStore } from '@/stores/user'
import { followFriends, readFriends } from './relations'

useNewUser()

it('takes nobody for a stranger until the friends could be read, and reads them when the network is back', async () => {
  const store = useUserStore()
  store.setUser({ isVisit: 0 })
  const relations = () => ['R2R-friend-mine', 'R2R-mine-other'].map(store.areFriends)
  const list = vi.spyOn(chatApi, 'getFriendList').mockRejectedValue(lostNetwork())
  followFriends()
  await expect(readFriends()).rejects.toEqual(lostNetwork())
  expect(relations()).toEqual([undefined, undefined])

  const friend = { id: 'f1', userRoleIdA: 'mine', userRoleIdB: 'friend', itemMap: {} }
  const pages = [[friend], []]
  list.mockImplementation(async () => ({ code: 200, message: '', data: { dataList: pages.shift() } }) as never)
  phone.network.emit('wifi')
  await expect.poll(relations).toEqual([true, false])
  await readFriends()
  expect(pages).toEqual([])
  expect(list).toHaveBeenCalledTimes(3)
})
