import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { animate } from '@/host/drawing'
import { onHide, onShow } from '@/host/pages'
import CLottieAnimation from './c-lottie-animation.vue'

vi.mock('@/host/drawing', () => ({ animate: vi.fn() }))
vi.mock('@/host/pages', () => ({ onHide: vi.fn(), onShow: vi.fn() }))

let isPlaying = false
beforeEach(() => {
  vi.mocked(animate).mockImplementation(() => {
    isPlaying = true
    const [play, stop] = [() => void (isPlaying = true), () => void (isPlaying = false)]
    return { play, restart: play, pause: stop, stop, on: () => {} }
  })
})

it('rests while its page is covered, and after that only if the page itself has paused it', async () => {
  const wrapper = mount(CLottieAnimation, { props: { animationData: { data: { v: '5', layers: [] } } } })
  const [cover, uncover] = [vi.mocked(onHide).mock.lastCall![0], vi.mocked(onShow).mock.lastCall![0]]
  const { play, pause, restart, destroy } = wrapper.vm
  const states = [play, cover, restart, uncover, pause, cover, uncover, restart, destroy, play].map(step => {
    step()
    return isPlaying
  })
  expect(states).toEqual([true, false, false, true, false, false, false, true, false, false])
  await wrapper.setProps({ animationData: { data: { v: '6', layers: [] } } })
  expect(isPlaying).toBe(true)
})
