import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { chatApi, taskApi } from '@/api'
import MyPlotDatabase from './my-plot-database.vue'

// No page stands around the dialog here.
vi.mock('@/host/pages', async load => ({ ...(await load<object>()), onBackRequest: () => () => {} }))
vi.spyOn(taskApi, 'doSevenTask').mockResolvedValue({} as never)
const open = (props = {}) => mount(MyPlotDatabase, { props, attachTo: document.body })

it('answers an earlier caller when it opens anew, and the last one when its page closes', async () => {
  const dialog = open()
  const first = dialog.vm.clickShow({ content: '一' })
  const second = dialog.vm.clickShow({ content: '二' })
  expect(await first).toEqual([undefined, '一', -1])
  dialog.unmount()
  expect(await second).toEqual([undefined, '二', -1])
})

it('takes a random plot line, but no empty or too long one', async () => {
  const dialog = open({ maxlength: 4, ismaxlimit: false })
  const settled = vi.fn()
  const answer = dialog.vm.clickShow({ content: '' })
  void answer.then(settled)
  await dialog.vm.$nextTick()
  dialog.vm.clickOk()
  await dialog.find('textarea').setValue('一二三四五')
  dialog.vm.clickOk()
  expect(settled).not.toHaveBeenCalled()

  const draw = vi.spyOn(chatApi, 'plotRandomOne')
  draw.mockResolvedValue({ data: { plotId: '7', plotContent: '月色如水' } } as never)
  const [random, randomOfIp] = dialog.findAll('.tools button')
  await Promise.all([random!.trigger('click'), randomOfIp!.trigger('click')])
  expect(draw.mock.calls).toEqual([[{ type: 1 }]])
  await expect.poll(() => dialog.find('textarea').element.value).toBe('月色如水')
  dialog.vm.clickOk()
  expect(await answer).toEqual([1, '月色如水', '7'])
})
