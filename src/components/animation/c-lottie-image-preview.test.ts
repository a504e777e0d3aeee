import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { loadGiftAnimation } from '@/core/animations/gift-animations'
import CLottieAnimation from './c-lottie-animation.vue'
import CLottieImagePreview from './c-lottie-image-preview.vue'

vi.mock('@/core/animations/gift-animations', () => ({ loadGiftAnimation: vi.fn() }))
const load = vi.mocked(loadGiftAnimation)

const show = (props: InstanceType<typeof CLottieImagePreview>['$props']) => {
  const stubs = { CLottieAnimation: true, CImage: { props: ['src'], template: '<img :src="src" />' } }
  const preview = mount(CLottieImagePreview, { props: { imageUrl: 'cat.png', ...props }, global: { stubs } })
  const player = () => preview.findComponent(CLottieAnimation)
  const seen = () => (player().exists() ? (player().props('animationData') as object) : preview.find('img').exists())
  return { preview, player, seen }
}

it('plays the latest of two, whichever comes first', async () => {
  const answers: Record<string, (entry: object) => void> = {}
  load.mockImplementation(name => new Promise(resolve => (answers[name] = resolve as never)))
  const { preview, seen } = show({ animationName: 'cat' })
  await preview.setProps({ animationName: 'bubble' })
  answers.bubble!({ name: 'bubble' })
  answers.cat!({ name: 'cat' })
  await flushPromises()
  expect(seen()).toEqual({ name: 'bubble' })
})

it.each([
  ['image', false, true],
  ['hide', false, false],
  ['hide', true, { name: 'cat' }],
] as const)('leaves "%s" after it has played (loop: %s)', async (completeBehavior, loop, left) => {
  load.mockResolvedValue({ name: 'cat' } as never)
  const { preview, player, seen } = show({ animationName: 'cat', completeBehavior, loop })
  await flushPromises()
  player().vm.$emit('lottieComplete')
  await flushPromises()
  expect([seen(), preview.emitted('complete')?.length ?? 0]).toEqual([left, loop ? 0 : 1])
})

it('shows the picture of what has no animation, or none that can be read', async () => {
  load.mockResolvedValueOnce(undefined)
  const { preview, seen } = show({ animationName: 'unknown' })
  await flushPromises()
  expect(seen()).toBe(true)
  load.mockRejectedValueOnce(new Error('offline'))
  await preview.setProps({ replayKey: 2 })
  await flushPromises()
  expect(seen()).toBe(true)
  await preview.setProps({ visible: false })
  expect(seen()).toBe(false)
})
