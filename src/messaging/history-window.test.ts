import { describe, expect, it } from 'vitest'
import { createHistoryWindow, type HistoryRow } from './history-window'

type Row = HistoryRow & { _tempId?: string }

const row = (number: number, time = number): Row => ({ id: `m${number}`, time, sequence: number })
const rows = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => row(from + i))
const numbers = (list: Row[]) => list.map(({ id }) => Number(id.slice(1)))
const range = (from: number, to: number) => numbers(rows(from, to))

/** A device that holds some rows and a back end that holds all of them. */
function conversation(options: { device: Row[]; server?: Row[]; offline?: boolean }) {
  const state = { server: options.device, offline: false, isLocked: false, asked: 0, ...options }
  const copy = (list: Row[]) => list.map(item => ({ ...item }))
  const history = createHistoryWindow<Row>(
    {
      newest: async limit => copy(state.device.slice(-limit)),
      before: async (edge, limit) => copy(state.device.filter(({ time }) => time <= edge.time).slice(-limit)),
      async after(edge, limit) {
        if (state.isLocked) throw new Error('locked')
        return copy(state.device.filter(({ time }) => time >= edge.time).slice(0, limit))
      },
      async fetchBefore(edge, limit) {
        state.asked++
        if (state.offline) throw new Error('offline')
        const older = edge ? state.server.filter(({ sequence }) => sequence < edge.sequence) : state.server
        return { rows: copy(older.slice(-limit)), end: older.length <= limit }
      },
      hasGap: (older, newer) => Number(newer.sequence) - Number(older.sequence) > 1,
    },
    10,
  )
  return { state, history }
}

const settled = () => new Promise(done => setTimeout(done))

describe('history window', () => {
  const openings: [string, Parameters<typeof conversation>[0], number[]][] = [
    ['shows the newest rows', { device: rows(1, 40) }, range(31, 40)],
    ['adds older ones at once when the device has few', { device: rows(38, 40), server: rows(1, 40) }, range(28, 40)],
    ['takes everything from the back end on a new device', { device: [], server: rows(1, 25) }, range(16, 25)],
    [
      'shows what the device has when offline',
      { device: rows(38, 40), server: rows(1, 40), offline: true },
      range(38, 40),
    ],
  ]
  it.each(openings)('%s', async (_, options, expected) => {
    const { history } = conversation(options)
    await history.open()
    await settled()
    expect(numbers(history.rows.value)).toEqual(expected)
  })

  it('tells that older rows could not be had, until they are', async () => {
    const { state, history } = conversation({ device: rows(38, 40), server: rows(1, 40), offline: true })
    await history.open()
    await settled()
    expect(history.missesOlder.value).toBe(true)
    state.offline = false
    await history.loadOlder()
    expect(history.missesOlder.value).toBe(false)
    expect(numbers(history.rows.value)).toEqual(range(28, 40))
  })

  it('shows the last stored rows though the back end has none', async () => {
    const { history } = conversation({ device: rows(1, 14), server: [] })
    await history.open()
    await history.loadOlder()
    expect(numbers(history.rows.value)).toEqual(range(1, 14))
    expect(history.reachedStart.value).toBe(true)
  })

  it('fills a hole in the device from the back end, and shows nothing beyond it before', async () => {
    const { history } = conversation({ device: [...rows(1, 20), ...rows(45, 60)], server: rows(1, 60) })
    await history.open()
    const seen: number[][] = []
    while (!history.reachedStart.value) {
      await history.loadOlder()
      seen.push(numbers(history.rows.value))
    }
    for (const list of seen) expect(list).toEqual(range(list[0]!, 60))
    expect(seen.at(-1)).toEqual(range(1, 60))
  })

  it('reads through a second that holds more messages than a page', async () => {
    const device = [...rows(1, 3), ...Array.from({ length: 35 }, (_, i) => row(4 + i, 4)), row(39, 5)]
    const { history } = conversation({ device })
    await history.open()
    while (!history.reachedStart.value) await history.loadOlder()
    expect(numbers(history.rows.value)).toEqual(range(1, 39))
  })

  it('takes in every new row, however many came, once', async () => {
    const { state, history } = conversation({ device: rows(1, 12) })
    await history.open()
    state.device = rows(1, 60)
    const [first, second] = [history.refresh(), history.refresh()]
    expect(numbers(await first)).toEqual(range(13, 60))
    await second
    expect(numbers(history.rows.value)).toEqual(range(3, 60))
  })

  it('finds messages that reached the store long after later ones, if only at the second look', async () => {
    const missing = [20, 21]
    const { state, history } = conversation({ device: rows(1, 60).filter((_, i) => !missing.includes(i + 1)) })
    await history.open()
    while (history.rows.value.length < 50) await history.loadOlder()
    state.device = rows(1, 60)
    state.isLocked = true
    await expect(history.refresh(missing.map(time => row(time)))).rejects.toThrow('locked')
    state.isLocked = false
    expect(numbers(await history.refresh())).toEqual(missing)
  })

  it('shows what has become of a card', async () => {
    const { state, history } = conversation({ device: rows(1, 12) })
    await history.open()
    state.device = rows(1, 12).map(item => (item.time === 5 ? { ...item, extra: 'accepted' } : item))
    expect(await history.refresh([row(5)])).toEqual([])
    expect(history.rows.value.find(({ time }) => time === 5)).toMatchObject({ extra: 'accepted' })
  })

  it('puts a message in its place that was stored after a later one', async () => {
    const { state, history } = conversation({ device: rows(1, 12) })
    await history.open()
    state.device = [...rows(1, 12), row(14)]
    await history.refresh()
    state.device = rows(1, 14)
    expect(numbers(await history.refresh())).toEqual([13])
    expect(numbers(history.rows.value)).toEqual(range(3, 14))
  })

  it('walks from a found message to the newest', async () => {
    const { history } = conversation({ device: rows(1, 35) })
    const opening = history.openAt(row(12))
    void history.loadNewer() // an empty view is at its end
    await opening
    expect(numbers(history.rows.value)).toEqual(range(12, 21))
    expect(await history.refresh()).toEqual([])
    while (!history.reachedNewest.value) await history.loadNewer()
    expect(numbers(history.rows.value)).toEqual(range(12, 35))
  })

  it('keeps one row of a sent message that was read back before the send answered', async () => {
    const { state, history } = conversation({ device: rows(1, 12) })
    await history.open()
    const sending = history.add({ id: 'temp', _tempId: 'temp', time: 1, sequence: 1 })
    state.device = rows(1, 14)
    await history.refresh()
    expect(history.rows.value.at(-1)).toBe(sending)
    history.settle(sending, row(13))
    expect(numbers(history.rows.value)).toEqual(range(3, 14))
    expect(history.rows.value).toContain(sending)
  })

  it('gives a failed message its place when it turns out to have arrived', async () => {
    const { state, history } = conversation({ device: rows(1, 12) })
    await history.open()
    const failed = history.add({ id: 'temp', _tempId: 'temp', messagekey: 'key', time: 1, sequence: 1 })
    state.device = [...rows(1, 12), { ...row(13), messagekey: 'key' }, row(14)]
    expect(numbers(await history.refresh())).toEqual([14])
    expect(numbers(history.rows.value)).toEqual(range(3, 14))
    expect(history.rows.value.at(-2)).toBe(failed)
  })

  it('keeps a failed message where it was written while the conversation goes on', async () => {
    const { state, history } = conversation({ device: rows(1, 12) })
    await history.open()
    const failed = history.add({ id: 'm0', _tempId: 'temp', time: 1, sequence: 0 }) // by a slow clock
    failed.status = 'failed'
    state.device = rows(1, 13)
    await history.refresh()
    await history.loadOlder()
    expect(numbers(history.rows.value)).toEqual([...range(1, 12), 0, 13])
  })

  it('leaves no hole behind a message that had arrived long before it was sent again', async () => {
    const { history } = conversation({ device: rows(1, 40) })
    await history.open()
    const failed = history.add({ id: 'temp', _tempId: 'temp', time: 50, sequence: 50 })
    history.settle(failed, row(25))
    expect(numbers(history.rows.value)).toEqual(range(31, 40))
    await history.loadOlder()
    expect(numbers(history.rows.value)).toEqual(range(21, 40))
  })

  it('gives a removed row its place back, and after all were cleared shows only what comes next', async () => {
    const { state, history } = conversation({ device: rows(1, 40) })
    await history.open()
    const removed = history.rows.value[4]!
    history.remove(removed)
    await history.refresh([removed]) // something comes before the store has let go of it
    expect(numbers(history.rows.value)).not.toContain(35)
    history.restore(removed)
    expect(numbers(history.rows.value)).toEqual(range(31, 40))

    history.clear()
    state.device = []
    await history.loadOlder()
    expect(history.rows.value).toEqual([])
    state.device = [row(41)]
    expect(numbers(await history.refresh())).toEqual([41])
  })

  it('drops older rows that arrive after the window was opened anew', async () => {
    const { history } = conversation({ device: rows(1, 40) })
    await history.open()
    const late = history.loadOlder()
    await history.openAt(row(5))
    await late
    expect(numbers(history.rows.value)).toEqual(range(5, 14))
    const newer = history.loadNewer()
    await history.open()
    await newer
    expect(numbers(history.rows.value)).toEqual(range(31, 40))
  })
})
