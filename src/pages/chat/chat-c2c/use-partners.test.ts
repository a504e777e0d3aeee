import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { chatApi } from '@/api'
import { usePartners } from './use-partners'

vi.mock('./find-pair', () => ({
  findPair: async () => ({ me: { userRoleId: 'me' }, peer: { userRoleId: 'peer' }, peerUserId: 'u2' }),
  readFriend: async () => ({ userRoleIdA: 'peer', roleNameARemark: '颦儿', roleNameBRemark: '猴头' }),
}))
vi.spyOn(chatApi, 'queryFriendProfile').mockRejectedValue(new Error('offline'))
beforeEach(() => setActivePinia(createPinia()))

function open(nickname?: string) {
  let between!: ReturnType<typeof usePartners>
  mount({ setup: () => void (between = usePartners({ sid: 'R2R-me-peer', nickname })), template: '<i />' })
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
