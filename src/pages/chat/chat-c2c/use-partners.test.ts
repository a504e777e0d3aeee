import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { chatApi } from '@/api'
import { useUserStore } from '@/stores/user'
import { usePartners } from './use-partners'

vi.mock('./find-pair', () => ({
  findPair: async () => ({ me: { userRoleId: 'me' }, peer: { userRoleId: 'peer' }, peerUserId: 'u2' }),
  readFriend: async () => ({ userRoleIdA: 'peer', roleNameARemark: '颦儿', roleNameBRemark: '猴头' }),
}))
vi.spyOn(chatApi, 'queryFriendProfile').mockRejectedValue(new Error('offline'))
beforeEach(() => setActivePinia(createPinia()))

function open(nickname?: string, isFriend?: boolean) {
  let between!: ReturnType<typeof usePartners>
  mount({ setup: () => void (between = usePartners({ sid: 'R2R-me-peer', nickname, isFriend })), template: '<i />' })
  return between
}

it('calls the other role as its friend does, whoever has opened the chat and whoever speaks', async () => {
  expect(open('师妹').partners.nickname).toBe('师妹')
  const { partners, ready, changeSides } = open()
  await ready
  await vi.waitFor(() => expect(partners.nickname).toBe('颦儿'))
  await changeSides()
  expect(partners.nickname).toBe('猴头')
})

it('is a chat of friends as soon as their list says so, whatever was told, and one of strangers no sooner', async () => {
  const store = useUserStore()
  store.setUser({ isVisit: 0 })
  const chats = [undefined, false, true].map(isFriend => open('', isFriend).partners)
  const areFriends = () => chats.map(({ isFriend }) => isFriend)
  expect(areFriends()).toEqual([undefined, false, true])
  store.setFriend({ isKnown: true })
  await nextTick()
  expect(areFriends()).toEqual([false, false, true])
  store.setFriend({ sids: ['R2R-me-peer'] })
  await nextTick()
  expect(areFriends()).toEqual([true, true, true])
  expect(open('', false).partners.isFriend).toBe(true)
})
