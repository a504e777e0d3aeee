import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import ZbTooltip from './zb-tooltip.vue'

it('shows its text or what stands in its slot, and tells when it has come and gone', async () => {
  const tooltip = mount(ZbTooltip, { props: { visible: false, content: '说明' }, slots: { default: '礼物' } })
  expect(tooltip.text()).toBe('礼物')
  await tooltip.setProps({ visible: true })
  expect(tooltip.get('.tooltip-bubble').text()).toBe('说明')
  await tooltip.setProps({ visible: false })
  expect(tooltip.emitted('update:visible')).toEqual([[true], [false]])
})
