import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { PAGE } from '@/host/page-stack'
import { useOrder } from './use-order'

vi.mock('@/host/notices', () => ({ toast: vi.fn() }))

/** A back end that keeps an order, and refuses to move the items named. */
async function arrange(refused: string[] = []) {
  let kept = ['a', 'b', 'c', 'd']
  const save = vi.fn(async ({ id }: { id: string }, target?: { id: string }) => {
    await Promise.resolve()
    if (refused.includes(id)) throw new Error('refused')
    kept = kept.filter(other => other !== id)
    kept.splice(target ? kept.indexOf(target.id) + 1 : 0, 0, id)
  })
  let order!: ReturnType<typeof useOrder<{ id: string }>>
  const read = vi.fn(async () => kept.map(id => ({ id })))
  const setup = () => void (order = useOrder({ read, save }))
  const page = { listeners: { show: new Set(), hide: new Set() } }
  mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: page } } })
  await flushPromises()
  const { record, move } = order
  return { read, save, move, shown: () => record.data.value!.map(({ id }) => id).join(''), kept: () => kept.join('') }
}

it('keeps each move after the one before it', async () => {
  const { move, save, shown, kept } = await arrange()
  move({ fromIndex: 1, toIndex: 1 })
  expect(save).not.toHaveBeenCalled()
  move({ fromIndex: 3, toIndex: 0 })
  move({ fromIndex: 1, toIndex: 2 })
  expect(shown()).toBe('dbac')
  await flushPromises()
  expect([shown(), kept()]).toEqual(['dbac', 'dbac'])
})

it('shows what is kept once a move has been refused, with those that came after it', async () => {
  const { move, shown, kept } = await arrange(['d'])
  move({ fromIndex: 3, toIndex: 0 })
  move({ fromIndex: 3, toIndex: 1 })
  expect(shown()).toBe('dcab')
  await flushPromises()
  expect(shown()).toBe(kept())
})

it('puts back what has not been kept when the back end cannot be asked for the order', async () => {
  const { read, move, shown, kept } = await arrange(['d'])
  read.mockRejectedValue(new Error('offline'))
  move({ fromIndex: 0, toIndex: 2 })
  move({ fromIndex: 3, toIndex: 0 })
  expect(shown()).toBe('dbca')
  await flushPromises()
  expect([shown(), kept()]).toEqual(['bcad', 'bcad'])
})
