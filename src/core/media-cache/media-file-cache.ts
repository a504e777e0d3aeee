import { sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { MINUTE } from '@/base/durations'
import { isWebAddress } from '@/base/picture-address'
import { createThrottle, timeoutOrReject } from '@/base/timing'
import { app } from '@/host/app'
import { files } from '@/host/files'
import { http } from '@/host/http'
import { storage } from '@/host/storage'
import { fileExists, inBatches, removeFile, removeFilesInBatches } from './file-utilities'
import { TaskQueue } from './task-queue'

const CACHE_DIR = '_doc/media-cache/'
/** Files that the user chose, such as chat backgrounds: they are never evicted. */
const PERSISTENT_DIR = '_doc/media-kept/'
const CACHE_INDEX_KEY = 'mediaFileCacheIndex'

const MB = 2 ** 20
const defaults = {
  concurrentDownloads: 6,
  downloadTimeout: 30_000,
  /** Bytes of all copies together. */
  maxSize: 300 * MB,
  maxFiles: 3000,
  /** An address that failed is left alone for so long. */
  cooldown: MINUTE,
  maxCooldowns: 500,
  removeAtOnce: 20,
  saveDelay: 1000,
  /** So many uses are remembered together: they only order the eviction. */
  usesPerSave: 50,
  probeLifetime: MINUTE,
  probeSample: 20,
  /** The largest share of missing files that still counts as healthy. */
  maxLoss: 0.3,
}

interface CachedFile {
  path: string
  size: number
  lastAccess: number
}

interface CacheHealth {
  healthy: boolean
  lossRate: number
  reason?: 'directory_missing' | 'error'
}

const pathFor = (url: string) => CACHE_DIR + bytesToHex(sha1(utf8ToBytes(url)))
/** Older versions kept chosen files in the same folder. */
const isCopy = (path: string) => /\/[0-9a-f]{40}$/.test(path)

function sampleOf<T>(items: T[], count: number) {
  const left = [...items]
  return Array.from({ length: Math.min(count, left.length) }, () => {
    return left.splice(Math.floor(Math.random() * left.length), 1)[0]!
  })
}

/** Local copies of remote pictures and animations. Nothing here rejects: without a copy the address itself serves. */
export class MediaFileCache {
  private readonly settings: typeof defaults
  private readonly queue: TaskQueue
  private readonly index: Map<string, CachedFile>
  private readonly pending = new Map<string, Promise<string>>()
  /** How many views show the copy of an address. */
  private readonly holders = new Map<string, number>()
  private readonly failedUntil = new Map<string, number>()
  private readonly saveSoon = createThrottle()
  private isChanged = false
  private uses = 0
  private cleaning = false
  /** Downloads wait for it: they write under the names that are being removed. */
  private clearing: Promise<unknown> = Promise.resolve()
  private lastProbe?: { time: number; result: Promise<CacheHealth> }

  constructor(settings: Partial<typeof defaults> = {}) {
    this.settings = { ...defaults, ...settings }
    this.queue = new TaskQueue(this.settings.concurrentDownloads)
    this.index = new Map(Object.entries(storage.record<CachedFile>(CACHE_INDEX_KEY)))
  }

  /** The path of the local copy, or the address itself when there is none to be had. */
  async get(url: string): Promise<string> {
    if (!isWebAddress(url)) return url
    const known = this.index.get(url)
    if (known) {
      known.lastAccess = Date.now()
      if (++this.uses % this.settings.usesPerSave === 0) this.scheduleSave()
      return known.path
    }
    if (Date.now() < (this.failedUntil.get(url) ?? 0)) return url
    return this.pending.get(url) ?? this.download(url)
  }

  private download(url: string) {
    const download = this.queue.push(() => this.fetchCopy(url)) as Promise<string>
    this.pending.set(url, download)
    void download.then(() => this.pending.delete(url))
    return download
  }

  private async fetchCopy(url: string) {
    const path = pathFor(url)
    try {
      await this.clearing
      const timeout = this.settings.downloadTimeout
      // The second limit is for the writing: a disk that hangs must not hold up every other picture.
      const { status } = await timeoutOrReject({ fn: () => http.download({ url, to: path, timeout }), timeout })
      if (status !== 200) throw new Error(`Status ${status}`)
      this.index.set(url, { path, size: await files.size(path), lastAccess: Date.now() })
    } catch {
      this.coolDown(url)
      return url
    }
    this.failedUntil.delete(url)
    this.scheduleSave()
    void this.clean()
    return path
  }

  private coolDown(url: string) {
    const { failedUntil, settings } = this
    failedUntil.delete(url)
    if (failedUntil.size >= settings.maxCooldowns) failedUntil.delete(failedUntil.keys().next().value!)
    failedUntil.set(url, Date.now() + settings.cooldown)
  }

  /** While a view shows the copy it is not evicted. Every `retain` needs its `release`; both ignore "". */
  retain(url: string) {
    if (url) this.holders.set(url, (this.holders.get(url) ?? 0) + 1)
  }

  release(url: string) {
    const left = (this.holders.get(url) ?? 1) - 1
    if (left > 0) this.holders.set(url, left)
    else if (this.holders.delete(url)) void this.clean()
  }

  isRetained = (url: string) => this.holders.has(url)

  /** Forgets a copy that turned out unreadable, unless another view still shows it. */
  async invalidate(url: string) {
    const known = this.index.get(url)
    if (known && !this.isRetained(url)) await this.removeCopies([[url, known]])
  }

  private async removeCopies(copies: [string, CachedFile][]) {
    await inBatches(copies, this.settings.removeAtOnce, async ([url, file]) => {
      if (!(await removeFile(file.path)) || this.index.get(url) !== file) return
      this.index.delete(url)
      this.scheduleSave()
    })
  }

  calcSize() {
    let sum = 0
    for (const { size } of this.index.values()) sum += size
    return sum
  }

  /** Evicts what was not used for longest, until the limits hold. */
  async clean() {
    let size = this.calcSize()
    let count = this.index.size
    const isOver = () => size > this.settings.maxSize || count > this.settings.maxFiles
    if (this.cleaning || !isOver()) return
    this.cleaning = true
    const victims: [string, CachedFile][] = []
    for (const copy of [...this.index].sort(([, a], [, b]) => a.lastAccess - b.lastAccess)) {
      if (!isOver()) break
      if (this.isRetained(copy[0])) continue
      victims.push(copy)
      size -= copy[1].size
      count--
    }
    await this.removeCopies(victims)
    this.cleaning = false
  }

  /** After a copy failed to show: is it the only one, or has the system emptied the folder? Then all start anew. */
  probe() {
    const { probeLifetime } = this.settings
    if (!this.lastProbe || Date.now() - this.lastProbe.time >= probeLifetime) {
      this.lastProbe = { time: Date.now(), result: this.examine() }
    }
    return this.lastProbe.result
  }

  private async examine(): Promise<CacheHealth> {
    try {
      if (!this.index.size) return { healthy: true, lossRate: 0 }
      if (!(await files.list(CACHE_DIR)).length) {
        await this.clearIndex()
        return { healthy: false, lossRate: 1, reason: 'directory_missing' }
      }
      const sample = sampleOf([...this.index.values()], this.settings.probeSample)
      const present = await Promise.all(sample.map(({ path }) => fileExists(path)))
      const lossRate = present.filter(exists => !exists).length / sample.length
      const healthy = lossRate <= this.settings.maxLoss
      if (!healthy) await this.clearIndex()
      return { healthy, lossRate }
    } catch {
      return { healthy: false, lossRate: 1, reason: 'error' }
    }
  }

  /** Forgets every copy but those on screen. */
  clearIndex() {
    const shown = [...this.index].filter(([url]) => this.isRetained(url))
    this.index.clear()
    this.scheduleSave()
    this.flush()
    const clear = async () => {
      for (const [url, file] of shown) if (await fileExists(file.path)) this.index.set(url, file)
      this.scheduleSave()
      await this.removeStrays()
    }
    this.clearing = clear().catch(() => {})
    return this.clearing
  }

  /** Removes copies that the index doesn't know: the app may end before a download is written down. */
  async removeStrays() {
    const found = await files.list(CACHE_DIR)
    const known = new Set([...this.pending.keys()].map(pathFor))
    for (const { path } of this.index.values()) known.add(path)
    const strays = found.filter(path => isCopy(path) && !known.has(path))
    this.clearing = removeFilesInBatches(strays, this.settings.removeAtOnce)
    await this.clearing
  }

  /** Keeps a picked file for good; the key under which callers remember its path plays no part. */
  async savefiletodisk(_key: string, temporaryPath: string) {
    const localPath = PERSISTENT_DIR + Date.now()
    try {
      await files.copy(temporaryPath, localPath)
      return { code: 0, localPath }
    } catch {
      return { code: -1, localPath: '' }
    }
  }

  /** Older versions kept chosen files among the copies: moves one out of reach of the eviction. */
  async migratePersistent(path: string) {
    if (!path?.startsWith(CACHE_DIR)) return path
    const target = PERSISTENT_DIR + path.slice(CACHE_DIR.length)
    try {
      await files.move(path, target)
    } catch {
      return path
    }
    for (const [url, file] of this.index) if (file.path === path) this.index.delete(url)
    this.scheduleSave()
    return target
  }

  private scheduleSave() {
    this.isChanged = true
    this.saveSoon(() => this.flush(), this.settings.saveDelay, false)
  }

  /** Writes the index down at once if it has changed. */
  flush() {
    if (!this.isChanged) return
    this.isChanged = false
    storage.set(CACHE_INDEX_KEY, Object.fromEntries(this.index))
  }
}

export const mediaFileCache = new MediaFileCache()
app.onBackground(() => {
  mediaFileCache.flush()
  mediaFileCache.removeStrays().catch(() => {})
})
