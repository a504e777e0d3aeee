// @vitest-environment node
import { once } from 'node:events'
import { mkdtempSync } from 'node:fs'
import { connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, expect, it, vi } from 'vitest'
import { startServices } from './app'
import { createTestWorld } from './test-device'

afterEach(() => void vi.useRealTimers())

it('goes on when regular work fails', () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const { world, lines, close } = createTestWorld()
  world.database.run('drop table avatarReviews')
  vi.advanceTimersByTime(60_000)
  expect(lines.join()).toContain('no such table: avatarReviews')
  close()
})

it('keeps no connection that wants to become something it does not speak', async () => {
  const mediaFolder = mkdtempSync(join(tmpdir(), 'media-'))
  const { address, close } = await startServices({ port: 0, dataFile: ':memory:', mediaFolder, log() {} })
  const socket = connect(Number(new URL(address).port), '127.0.0.1')
  socket.write('GET /elsewhere HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n')
  await once(socket, 'close')
  await close()
})

it('lets the app of another origin in, which asks for the permission once a day', async () => {
  const { http, close } = createTestWorld({ appOrigins: ['https://package.example'] })
  const ask = async (origin: string) => {
    const { headers } = await http.request('/v1/userPlanet/choose', { method: 'OPTIONS', headers: { Origin: origin } })
    return [headers.get('Access-Control-Allow-Origin'), headers.get('Access-Control-Max-Age')]
  }
  expect(await ask('https://package.example')).toEqual(['https://package.example', '86400'])
  expect((await ask('https://elsewhere.example'))[0]).toBeNull()
  close()
})
