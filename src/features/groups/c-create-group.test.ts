import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { PAGE } from '@/host/page-stack'
import CCreateGroup from './c-create-group.vue'

setActivePinia(createPinia())
vi.useFakeTimers({ toFake: ['performance'] })
const readLimit = vi.spyOn(userApi, 'selectCreateGroupLimitInfo')
const global = { provide: { [PAGE as symbol]: { backRequests: [] } } }

it.each([
  ['创建群聊(2/3)', { hasUsedNum: 2, limitNum: 3 }, true, 1],
  ['加好友/群', {}, true, 2],
  ['通讯录', {}, true, 4],
  ['通讯录', {}, false, undefined],
  ['创建群聊', {}, false, 1],
])('%s, with a limit of %j and contacts %s, answers %s', async (text, data, showContacts, answer) => {
  readLimit.mockResolvedValue({ code: 200, message: '', data } as any)
  const menu = mount(CCreateGroup, { props: { showContacts }, global })
  const chosen = menu.vm.clickShow()
  await flushPromises()
  await menu.find('.layer').trigger('click') // the second of two quick taps on the "+"
  vi.advanceTimersByTime(1000)
  const line = menu.findAll('li').find(item => item.text() === text)
  await (line ?? menu.find('.layer')).trigger('click')
  expect(await chosen).toBe(answer)
})
