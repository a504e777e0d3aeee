import { expect, test, vi } from 'vitest'
import { events } from './events'

test('listeners hear every argument in the order of their registration, whatever the others do', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const heard: unknown[] = []
  const done = () => {}
  events.on('a', () => {
    events.off('a', second)
    throw new Error('first')
  })
  const second = (...args: unknown[]) => heard.push(args)
  events.on('a', second)
  events.emit('a', 1, done)
  events.emit('a', 2)
  expect(heard).toEqual([[1, done]])
  expect(log).toHaveBeenCalledTimes(2)
  events.on('a', second)
  events.off('a')
  events.emit('a')
  expect(heard).toHaveLength(1)
})
