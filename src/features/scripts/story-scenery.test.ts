import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import StoryScenery from './story-scenery.vue'

vi.mock('@/components/picture/c-image.vue', () => ({
  default: { props: ['src'], emits: ['load'], template: '<img :src="src" @click="$emit(\'load\')" />' },
}))

it('keeps a place until the picture of the next one has come, also behind one that never does', async () => {
  const scenery = mount(StoryScenery, { props: { picture: 'cave' } })
  const pictures = () => scenery.findAll('img').map(picture => picture.attributes('src'))
  const come = () => scenery.findAll('img').at(-1)!.trigger('click')
  await come()
  await scenery.setProps({ picture: 'lost' })
  expect(pictures()).toEqual(['cave', 'lost'])
  await scenery.setProps({ picture: 'summit' })
  expect(pictures()).toEqual(['cave', 'summit'])
  await come()
  expect(pictures()).toEqual(['summit'])
})
