import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { events } from '@/host/events'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { ps } from './navigation'

const opened = vi.spyOn(pages, 'open').mockResolvedValue()
beforeEach(() => {
  setActivePinia(createPinia())
  opened.mockClear()
})

it('leads visitors to the login page instead of a chat', () => {
  const asked = vi.fn()
  events.on('NO_LOGIN', asked)
  ps.gotoChatDetail('pages/chat/chat-c2c', { sid: '1' })
  expect([opened.mock.calls.length, asked.mock.calls.length]).toEqual([0, 1])
  useUserStore().setUser({ isVisit: 0 })
  ps.gotoChatDetail('pages/chat/chat-c2c', { sid: '1' })
  expect([opened.mock.calls.length, asked.mock.calls.length]).toEqual([1, 1])
})

it('hands a chosen role to the page that asked, and is ready for the next one', async () => {
  const choice = ps.goToChooseRole({ cb: 2, onlyMyRoles: true })
  expect(ps.chooseRoleHolder.cb).toBe(2)
  ps.chooseRoleHolder.resolver!({ id: 'r1' })
  expect(await choice).toEqual({ id: 'r1' })
  expect(ps.chooseRoleHolder).toEqual({ cb: 0, resolver: null })
})
