import { shallowMount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { events } from '@/host/events'
import { PAGE } from '@/host/page-stack'
import { useUserStore } from '@/stores/user'
import ReplyEditModal from './reply-edit-modal.vue'

it.each([
  ['a visitor to the login', 1, 1],
  ['a newcomer to no login: he is told to take a role', 0, 0],
] as const)('leads %s', async (_, isVisit, logins) => {
  useUserStore().setUser({ id: 'u1', isVisit })
  const asked = vi.fn()
  events.on('NO_LOGIN', asked)
  const page = {
    route: { path: 'pages/star/star-post-detail' },
    query: {},
    backRequests: [],
    listeners: { hide: new Set(), show: new Set(), unload: new Set() },
  }
  const composer = shallowMount(ReplyEditModal, { global: { provide: { [PAGE as symbol]: page } } })
  expect(await composer.vm.clickShow({})).toMatchObject({ submit: false })
  expect(asked).toHaveBeenCalledTimes(logins)
  events.off('NO_LOGIN', asked)
})
