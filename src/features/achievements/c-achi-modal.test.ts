import { mount } from '@vue/test-utils'
import { PAGE } from '@/host/page-stack'
import { expect, it } from 'vitest'
import CAchiModal from './c-achi-modal.vue'

it('leaves what is written next in sight, and gives back what nobody has read', () => {
  const waiting = ['第一句台词', '落下第一笔', '初次见面', '第四个'].map(achievementTitle => ({ achievementTitle }))
  const field = document.body.appendChild(document.createElement('textarea'))
  const page = { listeners: { hide: new Set(), unload: new Set() } }
  const shown = waiting.slice(0, 3)
  const notices = mount(CAchiModal, {
    props: { visible: true, next: () => waiting.shift() as never },
    global: { provide: { [PAGE as symbol]: page } },
  })
  expect(notices.text()).toContain('初次见面')
  field.focus()
  expect(notices.emitted()).toMatchObject({ close: [[shown]], closed: [[]] })
  field.remove()
})
