import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { kuolieApi, userApi } from '@/api'
import { isQuiet } from '@/api/quietly'
import { events } from '@/host/events'
import { PAGE } from '@/host/page-stack'
import { useSquare, type Square } from './use-square'

it('leaves the marks of what is new, and the user in peace, when the open list is read once more', async () => {
  setActivePinia(createPinia())
  vi.spyOn(userApi, 'queryRoleLevel1AndLevel3').mockResolvedValue({ data: {} } as never)
  const heard: boolean[] = []
  vi.spyOn(kuolieApi, 'getDeclarationList').mockImplementation((async () => {
    const isFirst = heard.push(!isQuiet()) === 1
    return { data: { dataList: [{ declarationId: 'new', unread: Number(isFirst) }], hasMore: 0 } }
  }) as never)

  let square!: Square
  const setup = () => void (square = useSquare({ area: 'kuolie', key: 'kuolie' }))
  const page = { isShown: true, listeners: { show: new Set(), hide: new Set() } }
  const view = mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: page } } })
  await square.entries.kuolie.loadMore()
  events.emit('CALL_REFUSED')
  await flushPromises()
  expect([heard, square.entries.kuolie.items.value[0]!.unread]).toEqual([[true, false], 1])
  view.unmount()
})
