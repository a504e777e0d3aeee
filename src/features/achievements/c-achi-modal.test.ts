import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import CAchiModal from './c-achi-modal.vue'

afterEach(() => void vi.useRealTimers())

it('leaves what is written next in sight, and ends once', async () => {
  vi.useFakeTimers()
  const waiting = ['第一句台词', '落下第一笔', '初次见面', '第四个'].map(achievementTitle => ({ achievementTitle }))
  const field = document.body.appendChild(document.createElement('textarea'))
  const notices = mount(CAchiModal, { props: { visible: true, next: () => waiting.shift() as never } })
  expect(notices.text()).toContain('初次见面')
  field.focus()
  await vi.advanceTimersByTimeAsync(400)
  expect(notices.text()).toBe('')
  await vi.advanceTimersByTimeAsync(5000)
  expect(notices.emitted('closed')).toHaveLength(1)
  field.remove()
})
