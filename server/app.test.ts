// @vitest-environment node
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync } from 'node:fs'
import { connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, expect, it, vi } from 'vitest'
import { accountRows } from '@/api/operations/account'
import { postRows } from '@/api/operations/posts'
import { MINUTE } from '@/base/durations'
import { startServices } from './app'
import type { Database } from './database'
import { createTestWorld } from './test-device'

afterEach(() => void vi.useRealTimers())

it('goes on when regular work fails', () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const { world, lines, close } = createTestWorld()
  world.database.run('drop table avatarReviews')
  vi.advanceTimersByTime(MINUTE)
  expect(lines.join()).toContain('no such table: avatarReviews')
  close()
})

it('refuses whoever comes to the database after its end, which would end the whole process', () => {
  const { world, close } = createTestWorld()
  close()
  expect(() => world.database.all('select 1')).toThrow('closed')
  expect(() => world.database.transaction(() => 1)).toThrow('closed')
})

/** Another process writes, until it is told to end. */
async function writeElsewhere(file: string) {
  const script = `const database = new (require('libsql'))(process.argv[1])
    database.exec("begin immediate; update accounts set createdAt = createdAt + 1")
    console.log('begun')
    process.stdin.on('data', () => database.exec('commit')).on('end', () => process.exit())`
  const other = spawn(process.execPath, ['-e', script, file])
  await once(other.stdout, 'data')
  return async () => {
    other.stdin.end('end')
    await once(other, 'exit')
  }
}

it.each<[string, string, (database: Database, file: string) => Promise<() => unknown>]>([
  ['another process keeps it locked', 'database is locked', (_, file) => writeElsewhere(file)],
  [
    'the disk is full',
    'disk is full',
    async database => {
      const [{ page_count }] = database.all('pragma page_count')
      database.all(`pragma max_page_count = ${page_count}`)
      return () => database.all('pragma max_page_count = 1000000')
    },
  ],
])(
  'tells that a request has failed when nothing can be stored, since %s, and goes on afterwards',
  async (_, fault, stop) => {
    const dataFile = join(mkdtempSync(join(tmpdir(), 'data-')), 'data.db')
    const { logIn, world, lines, close } = createTestWorld({ dataFile, messagingSettings: { sweepEvery: 10 } })
    const device = await logIn('13800000002')
    const { userRole, planet } = (await device.call(accountRows.getUserInfo)).data
    const draft = {
      userRoleId: userRole!.id,
      planetId: planet!.id,
      type: 2,
      content: '花'.repeat(3000),
      requestId: 'a post',
    }
    const posts = () => world.database.one('select count(*) as count from posts').count
    const before = posts()
    const goOn = await stop(world.database, dataFile)
    for (let tries = 0; tries < 2; tries++) await expect(device.call(postRows.createPost, draft)).rejects.toThrow(fault)
    expect(posts()).toBe(before)
    await goOn()
    expect((await device.call(postRows.createPost, draft)).message).toBe('')
    expect(posts()).toBe(before + 1)
    expect(lines.filter(line => line.includes('rollback'))).toEqual([])
    close()
  },
  30_000,
)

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
