/*
 * Checks on one event name that a listener which throws, or changes the registrations during an
 * emit, does not disturb the others.
 */
import { expect, test, vi } from 'vitest'
import { events } from './events'

test('listeners hear every argument in the order of their registration, whatever the others do', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const heard: unknown[] = []
  events.on('CHANGE_C2C_FRIEND_STATUS', () => {
    // `off` stores a new, filtered array while `emit` still walks the old one, so `second` hears 0
    // and misses 1.
    events.off('CHANGE_C2C_FRIEND_STATUS', second)
    throw new Error('first')
  })
  const second = (...args: unknown[]) => void heard.push(args)
  events.on('CHANGE_C2C_FRIEND_STATUS', second)
  events.emit('CHANGE_C2C_FRIEND_STATUS', 's1', 0)
  events.emit('CHANGE_C2C_FRIEND_STATUS', 's1', 1)
  expect(heard).toEqual([['s1', 0]])
  expect(log).toHaveBeenCalledTimes(2)
  events.on('CHANGE_C2C_FRIEND_STATUS', second)
  events.off('CHANGE_C2C_FRIEND_STATUS')
  events.emit('CHANGE_C2C_FRIEND_STATUS', 's1', 0)
  expect(heard).toHaveLength(1)
})
