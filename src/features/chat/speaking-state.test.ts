import { expect, it } from 'vitest'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { loadChatRoleType, saveChatRoleType } from './speaking-state'

it('keeps how a user speaks in each conversation and group', () => {
  saveChatRoleType('me', 'R2R-1-2', 1)
  saveChatRoleType('me', '7', 1, true)
  expect(storage.get(ownKey`chat_role_type_${'me'}`)).toEqual({ 'R2R-1-2': 1, 'R2GROUP-7': 1 })
  expect([loadChatRoleType('me', 'R2R-1-2'), loadChatRoleType('me', '7', true)]).toEqual([1, 1])
  expect([loadChatRoleType('me', '7'), loadChatRoleType('other', 'R2R-1-2')]).toEqual([2, 2])
})
