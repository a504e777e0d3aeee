import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Socket } from '@/host/http'
import { createConnection } from './connection'
import { defaultTimes, type ClientSettings } from './settings'

let sockets: (Socket & { sent: string[] })[]
const openSocket = () => {
  const sent: string[] = []
  const socket = {
    sent,
    send: (text: string) => Boolean(sent.push(text)),
    close: vi.fn(),
    onOpen() {},
    onMessage() {},
    onClose() {},
    onError() {},
  }
  sockets.push(socket)
  return socket
}
const connect = () => {
  const settings = { ...defaultTimes, openSocket, url: '' } as unknown as ClientSettings & typeof defaultTimes
  const connection = createConnection(settings, { onOpen() {}, onText() {}, onLost() {} })
  connection.connect()
  return connection
}

beforeEach(() => {
  sockets = []
  vi.useFakeTimers()
  vi.spyOn(Math, 'random').mockReturnValue(1)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('asks a silent service for a sign of life and leaves one that is dead', () => {
  connect()
  const [first] = sockets
  first!.onOpen()
  vi.advanceTimersByTime(15_000)
  expect(first!.sent).toHaveLength(1)
  first!.onMessage('pong')
  vi.advanceTimersByTime(15_000)
  expect(first!.sent).toHaveLength(2)
  vi.advanceTimersByTime(5_000)
  expect(first!.close).toHaveBeenCalled()
  vi.advanceTimersByTime(300)
  expect(sockets).toHaveLength(2)
})

it('gives a sign of life while it only listens: the service ends whoever is silent for long', () => {
  connect()
  const [first] = sockets
  first!.onOpen()
  for (let heard = 0; heard < 6; heard++) {
    vi.advanceTimersByTime(10_000)
    first!.onMessage('somebody talks')
  }
  expect(first!.sent).toHaveLength(3)
})

it('waits longer after each failure, until the service lets it in again', () => {
  const connection = connect()
  const pauseBeforeNext = () => {
    const count = sockets.length
    sockets.at(-1)!.onClose({ code: 1006, reason: '' })
    for (let pause = 0; ; pause += 100) {
      if (sockets.length > count) return pause
      vi.advanceTimersByTime(100)
    }
  }
  expect([pauseBeforeNext(), pauseBeforeNext(), pauseBeforeNext()]).toEqual([300, 1_000, 2_000])
  connection.accepted()
  expect(pauseBeforeNext()).toBe(300)
})
