import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { PAGE } from '@/host/page-stack'
import CCommitButton from './c-commit-button.vue'

beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }))

function show(props: InstanceType<typeof CCommitButton>['$props']) {
  const shows = new Set<() => void>()
  const global = { provide: { [PAGE as symbol]: { listeners: { show: shows } } } }
  const button = mount(CCommitButton, { props, global })
  return {
    tapAfter(ms: number) {
      vi.advanceTimersByTime(ms)
      return button.trigger('click')
    },
    taps: () => button.emitted<[{ done(): void }]>('click') ?? [],
    returnToPage: () => shows.forEach(listener => listener()),
  }
}

it('takes no second tap within its time', async () => {
  const { tapAfter, taps } = show({ enableLoading: false })
  for (const ms of [0, 300, 300]) await tapAfter(ms)
  expect(taps()).toHaveLength(2)
})

it('is busy until its caller is done, or comes back to the page', async () => {
  const { tapAfter, taps, returnToPage } = show({})
  for (const ms of [0, 9000]) await tapAfter(ms)
  expect(taps()).toHaveLength(1)
  taps()[0]![0].done()
  await tapAfter(0)
  await tapAfter(9000)
  expect(taps()).toHaveLength(2)
  taps()[0]![0].done() // the first is long over
  await tapAfter(9000)
  expect(taps()).toHaveLength(2)
  returnToPage()
  await tapAfter(0)
  await tapAfter(9000)
  expect(taps()).toHaveLength(3)
})

it.each([{ resetOnPageShow: false }, { loading: true }, { disabled: true }])(
  'is not freed by a return to the page with %j',
  async props => {
    const { tapAfter, taps, returnToPage } = show(props)
    await tapAfter(0)
    const before = taps().length
    returnToPage()
    await tapAfter(9000)
    expect(taps()).toHaveLength(before)
  },
)
