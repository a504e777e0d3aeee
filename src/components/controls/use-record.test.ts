import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { lostNetwork, timedOut } from '@/api/failures'
import { DAY, MINUTE } from '@/base/durations'
import { ResultCode } from '@/base/enums'
import { noteDay } from '@/base/readable-time'
import { events } from '@/host/events'
import { PAGE } from '@/host/page-stack'
import { phone } from '@/host/phone'
import { useUserStore } from '@/stores/user'
import { useRecord } from './use-record'

interface Reading {
  answer(data?: unknown): Promise<unknown>
  refuse(code: number, message?: string): Promise<unknown>
}
let readings: Reading[]
const page = { isShown: true, listeners: { show: new Set<() => void>(), hide: new Set<() => void>() } }
const tell = (what: 'show' | 'hide') => page.listeners[what].forEach(listener => listener())

function open() {
  const read = () =>
    new Promise<any>((resolve, reject) =>
      readings.push({
        answer: data => (resolve(data), flushPromises()),
        refuse: (code, message) => (reject({ code, message }), flushPromises()),
      }),
    )
  let record!: ReturnType<typeof useRecord<any>>
  const setup = () => void (record = useRecord(read, { renewOn: ['BONDS_CHANGED'] }))
  const view = mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: page } } })
  const shown = () => [record.state.value, record.data.value ?? record.refusal.value]
  return { record, shown, leave: () => view.unmount() }
}

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.useFakeTimers()
  readings = []
  useUserStore().setUser({ id: 'u1' })
  useUserStore().setUserRole({ id: 'r1' })
  noteDay()
})
afterEach(() => {
  phone.network.emit('wifi')
  vi.useRealTimers()
})

it('reads anew whenever what is shown may be outdated, and no more once the page has gone', async () => {
  const { shown, leave } = open()
  await readings[0]!.answer('一')
  const causes: Record<string, () => unknown> = {
    'an event': () => events.emit('BONDS_CHANGED'),
    'a refusal': () => events.emit('CALL_REFUSED'),
    'a while in front': () => vi.advanceTimersByTime(20_000),
    'the way back': () => (tell('hide'), vi.advanceTimersByTime(MINUTE), tell('show')),
    'the network': () => (phone.network.emit('none'), events.emit('BONDS_CHANGED'), phone.network.emit('wifi')),
    'a new day': () => (vi.setSystemTime(Date.now() + DAY), noteDay()),
    'another role': () => useUserStore().setUserRole({ id: 'r2' }),
  }
  const counts: Record<string, number> = {}
  for (const [name, happens] of Object.entries(causes)) {
    const before = readings.length
    happens()
    await flushPromises()
    counts[name] = readings.length - before
    expect(shown()[0]).toBe('loaded')
    await readings.at(-1)!.answer(name)
    expect(shown()[1]).toBe(name)
  }
  expect(counts).toEqual(Object.fromEntries(Object.keys(causes).map(name => [name, 1])))
  leave()
  const { length } = readings
  for (const happens of Object.values(causes)) happens()
  expect(readings).toHaveLength(length)
})

it('shows the newest answer, however late the others come, and never what another account has asked for', async () => {
  const { record, shown } = open()
  void record.reload()
  void record.reload()
  await readings[1]!.answer('二')
  await readings[0]!.answer('一')
  expect(shown()).toEqual(['loaded', '二'])
  record.data.value = '改过的'
  await readings[2]!.answer('三')
  expect(shown()).toEqual(['loaded', '改过的'])

  void record.reload()
  useUserStore().setUser({ id: 'u2' })
  await readings[3]!.answer('别人的')
  expect(shown()).toEqual(['loading', ''])
  await readings[4]!.answer('自己的')
  expect(shown()).toEqual(['loaded', '自己的'])
})

it('comes by itself once the network is back, and stays when it fails later', async () => {
  phone.network.emit('none')
  const { record, shown } = open()
  await readings[0]!.refuse(lostNetwork().code)
  expect(shown()).toEqual(['offline', ''])
  phone.network.emit('wifi')
  await readings[1]!.refuse(timedOut().code)
  expect(shown()).toEqual(['failed', ''])
  void record.reload()
  expect(shown()).toEqual(['loading', ''])
  await readings[2]!.answer('一')
  void record.reload()
  await readings[3]!.refuse(timedOut().code)
  expect(shown()).toEqual(['loaded', '一'])
})

it('says that a record has gone, and shows it again when it is back', async () => {
  const { record, shown } = open()
  await readings[0]!.answer('一')
  void record.reload()
  await readings[1]!.refuse(ResultCode.FAIL, '该合集不存在')
  expect(shown()).toEqual(['gone', '该合集不存在'])
  vi.advanceTimersByTime(20_000)
  await readings[2]!.refuse(timedOut().code)
  expect(shown()[0]).toBe('gone')
  vi.advanceTimersByTime(20_000)
  await readings[3]!.answer('一')
  expect(shown()).toEqual(['loaded', '一'])
  void record.reload()
  await readings[4]!.answer(undefined)
  expect(shown()[0]).toBe('gone')
})
