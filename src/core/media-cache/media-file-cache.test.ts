import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { MINUTE } from '@/base/durations'
import { files } from '@/host/files'
import { http } from '@/host/http'
import { storage } from '@/host/storage'
import { MediaFileCache } from './media-file-cache'

/** What lies on the device: sizes by path. */
const disk = new Map<string, number>()
const locked = new Set<string>()
/** Answers of the web by address: a size, a status, or one that the test lets through when it likes. */
const web = new Map<string, number | { status: number } | Promise<number>>()
let downloads: string[] = []
let running = 0
let mostRunning = 0

const url = (name: string | number) => `https://media.test/${name}.jpg`
const missing = () => Promise.reject(new Error('No such file'))

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  disk.clear()
  locked.clear()
  web.clear()
  downloads = []
  running = mostRunning = 0
  storage.clear()
  vi.spyOn(files, 'size').mockImplementation(async path => disk.get(path) ?? missing())
  vi.spyOn(files, 'list').mockImplementation(async folder => [...disk.keys()].filter(path => path.startsWith(folder)))
  vi.spyOn(files, 'remove').mockImplementation(async path => {
    if (locked.has(path)) throw new Error('Locked')
    disk.delete(path)
  })
  vi.spyOn(files, 'copy').mockImplementation(async (from, to) => {
    disk.set(to, disk.get(from) ?? (await missing()))
  })
  vi.spyOn(files, 'move').mockImplementation(async (from, to) => {
    disk.set(to, disk.get(from) ?? (await missing()))
    disk.delete(from)
  })
  vi.spyOn(http, 'download').mockImplementation(async ({ url, to }) => {
    downloads.push(url)
    mostRunning = Math.max(mostRunning, ++running)
    try {
      const answer = await (web.get(url) ?? 1)
      if (typeof answer === 'object') return { status: answer.status, path: '' }
      disk.set(to!, answer)
      return { status: 200, path: to! }
    } finally {
      running--
    }
  })
})
afterEach(() => void vi.useRealTimers())

/** Fills the cache in this order, a millisecond apart. */
async function fill(cache: MediaFileCache, names: (string | number)[]) {
  for (const name of names) {
    await cache.get(url(name))
    await vi.advanceTimersByTimeAsync(1)
  }
}
const cached = (cache: MediaFileCache, names: (string | number)[]) => {
  cache.flush()
  return names.filter(name => url(name) in storage.record('mediaFileCacheIndex'))
}

describe('media cache', () => {
  it('downloads an address once, for whoever asks meanwhile and after a restart', async () => {
    const cache = new MediaFileCache()
    const [one, other] = await Promise.all([cache.get(url('a')), cache.get(url('a'))])
    expect(one).toMatch(/^_doc\//)
    expect(other).toBe(one)
    await vi.advanceTimersByTimeAsync(1000)
    expect(await new MediaFileCache().get(url('a'))).toBe(one)
    expect(downloads).toEqual([url('a')])
  })

  it.each(['', '/static/a.png', '_doc/kept/a', 'data:image/png;base64,AA'])('leaves %j alone', async source => {
    expect(await new MediaFileCache().get(source)).toBe(source)
    expect(downloads).toEqual([])
  })

  it('never runs more downloads than it may', async () => {
    const cache = new MediaFileCache({ concurrentDownloads: 2 })
    const release: (() => void)[] = []
    for (let n = 0; n < 5; n++) web.set(url(n), new Promise(resolve => release.push(() => resolve(1))))
    const all = Promise.all([0, 1, 2, 3, 4].map(n => cache.get(url(n))))
    await vi.advanceTimersByTimeAsync(0)
    expect(downloads).toHaveLength(2)
    release.forEach(letThrough => letThrough())
    await all
    expect([downloads.length, mostRunning]).toEqual([5, 2])
  })

  it('gives a failed address back and leaves it alone for a while', async () => {
    const cache = new MediaFileCache({ cooldown: 100, maxCooldowns: 2 })
    for (const name of ['a', 'b', 'c']) web.set(url(name), { status: 404 })
    expect(await cache.get(url('a'))).toBe(url('a'))
    await fill(cache, ['a', 'b', 'c'])
    // Only so many failures are remembered: the first has been forgotten.
    await fill(cache, ['b', 'c', 'a'])
    expect(downloads.map(address => address.at(-5))).toEqual(['a', 'b', 'c', 'a'])
    web.clear()
    await vi.advanceTimersByTimeAsync(100)
    expect(await cache.get(url('c'))).toMatch(/^_doc\//)
  })

  it('goes on without a copy when the disk hangs', async () => {
    const cache = new MediaFileCache({ concurrentDownloads: 1 })
    web.set(url('a'), new Promise(() => {}))
    const both = Promise.all([cache.get(url('a')), cache.get(url('b'))])
    await vi.advanceTimersByTimeAsync(30_000)
    expect(await both).toEqual([url('a'), expect.stringMatching(/^_doc\//)])
  })

  it('evicts what was unused for longest, but nothing that is on screen', async () => {
    const cache = new MediaFileCache({ maxSize: 30 })
    for (const name of ['a', 'b', 'c', 'd', 'e']) web.set(url(name), 10)
    await fill(cache, ['a', 'b', 'c', 'a'])
    cache.retain(url('b'))
    await fill(cache, ['d'])
    expect(cached(cache, ['a', 'b', 'c', 'd'])).toEqual(['a', 'b', 'd'])
    for (const name of ['a', 'd']) cache.retain(url(name))
    await fill(cache, ['e'])
    expect(cached(cache, ['a', 'b', 'd', 'e'])).toEqual(['a', 'b', 'd'])
    expect(disk.size).toBe(3)
  })

  it('evicts beyond the number of files, and keeps counting one that cannot be removed', async () => {
    const cache = new MediaFileCache({ maxFiles: 2 })
    await fill(cache, ['b'])
    locked.add([...disk.keys()][0]!)
    await fill(cache, ['a', 'c'])
    expect(cached(cache, ['a', 'b', 'c'])).toEqual(['a', 'b', 'c'])
    locked.clear()
    await fill(cache, ['d'])
    expect(cached(cache, ['a', 'b', 'c', 'd'])).toEqual(['c', 'd'])
  })

  it('forgets an unreadable copy, unless another view shows it', async () => {
    const cache = new MediaFileCache()
    await fill(cache, ['a'])
    cache.retain(url('a'))
    await cache.invalidate(url('a'))
    expect(disk.size).toBe(1)
    cache.release(url('a'))
    await cache.invalidate(url('a'))
    expect(disk.size).toBe(0)
    await fill(cache, ['a'])
    expect(downloads).toHaveLength(2)
  })

  it('starts anew when most copies have vanished; those on screen stay', async () => {
    const cache = new MediaFileCache()
    expect(await cache.probe()).toEqual({ healthy: true, lossRate: 0 })
    await fill(cache, [0, 1, 2, 3])
    cache.retain(url(0))
    const shown = await cache.get(url(0))
    for (const name of [1, 2]) disk.delete(await cache.get(url(name)))
    // The last answer still counts.
    expect(await cache.probe()).toEqual({ healthy: true, lossRate: 0 })
    await vi.advanceTimersByTimeAsync(MINUTE)
    expect(await cache.probe()).toEqual({ healthy: false, lossRate: 0.5 })
    expect([...disk.keys()]).toEqual([shown])
    expect(cached(cache, [0, 1, 2, 3])).toEqual([0])

    disk.clear()
    await vi.advanceTimersByTimeAsync(MINUTE)
    expect(await cache.probe()).toEqual({ healthy: false, lossRate: 1, reason: 'directory_missing' })
  })

  it('removes copies of a run that ended before they were written down', async () => {
    await new MediaFileCache().get(url('lost'))
    disk.set('_doc/media-cache/1700000000000', 5)
    const cache = new MediaFileCache()
    const known = await cache.get(url('a'))
    await cache.removeStrays()
    expect([...disk.keys()]).toEqual(['_doc/media-cache/1700000000000', known])
  })

  it('keeps files that the user chose apart from the copies', async () => {
    const cache = new MediaFileCache()
    disk.set('blob:picked', 5)
    const { code, localPath } = await cache.savefiletodisk('background', 'blob:picked')
    expect([code, disk.get(localPath)]).toEqual([0, 5])
    expect(await cache.savefiletodisk('background', 'blob:gone')).toEqual({ code: -1, localPath: '' })

    const old = await cache.get(url('a'))
    const moved = await cache.migratePersistent(old)
    expect([disk.has(old), disk.has(moved)]).toEqual([false, true])
    expect(await cache.migratePersistent(moved)).toBe(moved)
    await cache.clearIndex()
    expect([...disk.keys()]).toEqual(['blob:picked', localPath, moved])
  })
})
