import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { ownKey } from '@/base/storage-keys'
import { PAGE, type OpenPage } from '@/host/page-stack'
import { storage } from '@/host/storage'
import { useNewUser } from '@/messaging/fixture'
import { chatDraftKey, keepDraft, keptDraft } from '@/messaging/store/drafts'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'
import { loadChatRoleType, saveChatRoleType, useSpeakingState } from './speaking-state'

const user = useNewUser()

it('keeps how a user speaks in each conversation and group', () => {
  saveChatRoleType('me', 'R2R-1-2', 1)
  saveChatRoleType('me', '7', 1, true)
  expect(storage.get(ownKey`chat_role_type_${'me'}`)).toEqual({ 'R2R-1-2': 1, 'R2GROUP-7': 1 })
  expect([loadChatRoleType('me', 'R2R-1-2'), loadChatRoleType('me', '7', true)]).toEqual([1, 1])
  expect([loadChatRoleType('me', '7'), loadChatRoleType('other', 'R2R-1-2')]).toEqual([2, 2])
})

const GREETING = '夜路不好走，正好我有一盏灯。'
const key = chatDraftKey('R2R-1-2')

function openChat() {
  useUserStore().dict.greetList = [GREETING]
  const listeners = { show: new Set<() => void>(), hide: new Set<() => void>() }
  const page = { listeners, route: { path: 'pages/chat/chat-c2c' } } as Partial<OpenPage>
  const setup = () => useSpeakingState('R2R-1-2', () => 1)
  const chat = mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: page } } })
  listeners.show.forEach(listener => listener())
  return chat
}

it.each([
  [GREETING, ''],
  [`${GREETING}走吧`, `${GREETING}走吧`],
])('keeps what the user has written, and no greeting that was prepared: %s', (text, kept) => {
  const chat = openChat()
  useChatStore().setChatReplyData({ text })
  chat.unmount()
  expect(JSON.parse(keptDraft(user.id, key)?.content ?? '""')).toBe(kept)
})

it('forgets a greeting that an older app has kept', async () => {
  await keepDraft(user.id, key, { id: '1', content: JSON.stringify(GREETING) })
  const chat = openChat()
  expect(useChatStore().chatReplyData.text).toBe('')
  chat.unmount()
  expect(keptDraft(user.id, key)).toBeUndefined()
})
