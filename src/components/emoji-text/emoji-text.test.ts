/*
 * Fails the picture of one emoji by hand, then brings the network back and expects the picture
 * again in place of its code.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { standIn } from '@/host/stand-in'
import EmojiText from './emoji-text.vue'

it('shows the codes of emoji whose pictures a lost network keeps away', async () => {
  const text = mount(EmojiText, { props: { text: '早[微笑]' } })
  expect(text.text()).toBe('早')
  await text.get('img').trigger('error')
  expect(text.text()).toBe('早[微笑]')
  standIn.network('wifi')
  await text.vm.$nextTick()
  expect(text.find('img').exists()).toBe(true)
})
