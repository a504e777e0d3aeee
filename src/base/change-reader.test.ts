import { expect, it } from 'vitest'
import { createChangeReader } from './change-reader'

it('reads what changes during a reading together after it, and goes on after a failure', async () => {
  const readings: (string[] | undefined)[] = []
  let finish = (_?: Error) => {}
  const changed = createChangeReader(ids => {
    readings.push(ids)
    return new Promise((resolve, reject) => (finish = error => (error ? reject(error) : resolve())))
  })
  const settle = async (error?: Error) => {
    finish(error)
    await new Promise(done => setTimeout(done))
  }

  const first = changed(['a'])
  changed(['b'])
  changed(['c', 'b'])
  await settle(new Error('the store is busy'))
  expect(readings).toEqual([['a'], ['b', 'c']])

  changed(['d'])
  changed()
  await settle()
  expect(readings.slice(2)).toEqual([undefined])
  await settle()
  await first

  await changed([])
  const last = changed(['e'])
  await settle()
  await last
  expect(readings.slice(3)).toEqual([['e']])
})
