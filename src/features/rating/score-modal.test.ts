import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { $const } from '@/base/constants'
import * as outside from '@/host/app'
import * as notices from '@/host/notices'
import { pages } from '@/host/pages'
import { readRatingTriggerData, storeRatingTriggerData } from '@/stores/rating-trigger'
import ScoreModal from './score-modal.vue'

vi.mock('@/components/page-shell/close-on-back', () => ({ closeOnBack: () => {} }))
vi.mock('@/host/app', async load => ({ ...(await load<object>()), openOutside: vi.fn() }))
const toast = vi.spyOn(notices, 'toast').mockReturnValue()
const open = vi.spyOn(pages, 'open').mockResolvedValue()
const rate = vi.spyOn(userApi, 'appReviewReportRating').mockResolvedValue({} as never)
const show = vi.spyOn(userApi, 'appReviewReportShow').mockResolvedValue({} as never)

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  storeRatingTriggerData({ delaySeconds: 3, triggerType: 7 })
})

function ask() {
  const modal = mount(ScoreModal, { props: { visible: true } })
  const main = () => modal.find('.filled')
  return {
    modal,
    tapStars: async (...stars: number[]) => {
      for (const star of stars) await modal.findAll('.stars button')[star - 1]!.trigger('click')
      return modal.findAll('.lit').length
    },
    goOn: () => main().trigger('click'),
    label: () => main().text(),
  }
}

it.each([
  [[3, 3], 2],
  [[1, 1], 0],
  [[2, 5], 5],
])('lights the stars after taps on %j', async (taps, lit) => expect(await ask().tapStars(...taps)).toBe(lit))

it('asks who is not delighted for advice, once at least one star is given', async () => {
  const { modal, tapStars, goOn, label } = ask()
  expect(show).toHaveBeenCalledWith(expect.objectContaining({ triggerType: 7 }))
  await goOn()
  expect(toast.mock.calls).toEqual([['应用评分最少1星']])
  await tapStars(4)
  await goOn()
  expect(rate).toHaveBeenCalledWith(expect.objectContaining({ ratingStars: 4 }))
  expect([label(), await tapStars(1)]).toEqual(['我要吐槽', 4])
  await goOn()
  expect(open).toHaveBeenCalledWith('pages/my/my-feedback')
  expect(modal.emitted('close')).toHaveLength(1)
  modal.unmount()
  expect(readRatingTriggerData()).toBeNull()
})

it('leads who gives all stars to the store, and stays when there is none', async () => {
  vi.useFakeTimers()
  const { modal, tapStars, goOn, label } = ask()
  await tapStars(5)
  await goOn()
  expect(label()).toBe('前往评论')
  $const.storeLinks.default = undefined
  await goOn()
  await vi.runAllTimersAsync()
  expect([toast.mock.calls, modal.emitted('close')]).toEqual([[['无法打开应用商店']], undefined])
  $const.storeLinks.default = 'https://store.example/app'
  await goOn()
  await vi.runAllTimersAsync()
  expect(outside.openOutside).toHaveBeenCalledWith('https://store.example/app')
  expect(modal.emitted('close')).toHaveLength(1)
  vi.useRealTimers()
})
