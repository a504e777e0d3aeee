import { fork, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type BrowserContext, type Page } from 'playwright-core'
import { build } from 'vite'
import { afterAll, afterEach, beforeAll, expect } from 'vitest'
import { MINUTE } from '@/base/durations'
import { genR2RSid } from '@/base/ids'
import type { Talk } from '../fixtures/messages/main'
import { damageAllBut, damageDatabase, keepDatabase, watchReplacement } from './damage'
import { browserOptions, keepRouting } from '../browser'
import { Database, type SqlValue } from '../../server/database'
import type { Options } from '../../server/app'
import type { ServiceOptions } from './service'

/** The page that plays a phone by itself, `phone` in it: start-up, messaging, store and senders without the app's pages. */
export const DRIVER = 'tests/fixtures/messages/index.html'

const quietly = { publicDir: false, logLevel: 'error', configFile: 'vite.config.ts' } as const

/** Waits for the process that the signal ends: nothing of it is at work afterwards. */
async function kill(child: ChildProcess) {
  if (child.exitCode !== null || child.signalCode) return
  const gone = once(child, 'exit')
  child.kill('SIGKILL')
  await gone
}

/** The built app's services in a process of their own. */
export class Service {
  address = ''
  private process?: ChildProcess

  constructor(
    private readonly script: string,
    private readonly options: ServiceOptions,
  ) {}

  async start(clockAhead = 0) {
    this.process = fork(this.script, [JSON.stringify({ ...this.options, clockAhead })])
    const [address] = await once(this.process, 'message')
    this.address = String(address)
    this.options.port = Number(new URL(this.address).port)
  }

  /** Ends it, and starts it anew with other settings. */
  async change(settings: Options) {
    await this.kill()
    Object.assign(this.options, settings)
    await this.start()
  }

  /** As a crash does it: without a word to anybody, and without writing what it still holds. */
  kill = () => kill(this.process!)
}

export interface Me {
  userId: string
  userRoleId: string
  userRoleName: string
}

/** How the first of two talks to the second. */
export const talkTo = (me: Me, peer: Me): Talk => ({
  sid: genR2RSid([me.userRoleId, peer.userRoleId]),
  context: { toId: peer.userId, fromRole: me, toRole: peer },
})

/** A browser with a profile on disk, which outlives it. */
export class Phone {
  page!: Page
  readonly errors: Error[] = []
  private context!: BrowserContext

  constructor(
    private readonly profile: string,
    private readonly service: Service,
  ) {}

  /** Starts the browser with one tab. Without a path on the app's entry page. */
  async open(path = '') {
    this.context = await chromium.launchPersistentContext(this.profile, {
      ...browserOptions(),
      viewport: { width: 390, height: 844 },
      hasTouch: true,
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
      reducedMotion: 'reduce',
    })
    this.context.setDefaultTimeout(MINUTE)
    this.context.on('page', page => page.on('pageerror', error => this.errors.push(error)))
    this.context.on('page', keepRouting)
    this.page = await this.openTab(path)
    return this.page
  }

  async openTab(path = '') {
    const page = await this.context.newPage()
    await page.goto(`${this.service.address}/${path}`)
    return page
  }

  /** All processes of the browser end at once, by their ids, in a given moment: what only they knew is lost. */
  async kill(isNow = () => true) {
    const closed = new Promise(resolve => this.context.once('close', resolve))
    const devtools = await this.context.browser()!.newBrowserCDPSession()
    const { processInfo } = await devtools.send('SystemInfo.getProcessInfo')
    while (!isNow()) await new Promise(resolve => setImmediate(resolve))
    for (const { id } of processInfo) {
      try {
        process.kill(id, 'SIGKILL')
      } catch {
        // It has followed the one before it.
      }
    }
    await closed
  }

  /** The user ends the browser, which writes what it still holds. */
  close = () => this.context?.close()

  /** Nothing more fits onto the device, until the returned call frees it. */
  async fillStorage() {
    const devtools = await this.context.newCDPSession(this.page)
    const origin = new URL(this.service.address).origin
    await devtools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 })
    return () => devtools.send('Storage.overrideQuotaForOrigin', { origin })
  }

  /** The browser closes the open database behind the app's back, as some do to apps in the background. */
  async loseDatabase() {
    const worker = this.page.workers().find(worker => worker.url().includes('worker'))!
    await worker.evaluate(() => {
      for (const call of ['read', 'write', 'getSize', 'truncate', 'flush'] as const) {
        const handle = (globalThis as any).FileSystemSyncAccessHandle.prototype
        const before = handle[call]
        handle[call] = function (...args: unknown[]) {
          this.close()
          return before.apply(this, args)
        }
      }
    })
  }

  damageDatabase = () => damageDatabase(this.profile)
  damageAllBut = (tables: string) => damageAllBut(this.profile, tables)
  watchReplacement = () => watchReplacement(this.profile)
  keepDatabase = () => keepDatabase(this.profile)

  /** The app without its pages, logged in; what the browser has stored of that is on the disk. */
  async logIn(number: string): Promise<Me> {
    const page = await this.open(DRIVER)
    const me = await page.evaluate(number => phone.logIn(number), number)
    await this.close()
    await this.startDriver()
    return me
  }

  async startDriver() {
    const page = await this.open(DRIVER)
    await page.evaluate(() => phone.start())
    return page
  }
}

/**
 * The app and its services for the tests of one file, on this machine's disk, so that both can be killed. Each test has
 * phones of its own.
 */
export function useWorld() {
  const folder = mkdtempSync(join(tmpdir(), 'faults-'))
  // Beside the packages that the service imports.
  const built = `node_modules/.fixtures/faults-${process.pid}`
  const dataFile = join(folder, 'data.db')
  const service = new Service(`${built}/service/service.js`, {
    port: 0,
    driverFolder: `${built}/driver`,
    dataFile,
    mediaFolder: join(folder, 'media'),
  })
  let phones: Phone[] = []

  beforeAll(async () => {
    const outDir = (name: string) => ({ outDir: `${built}/${name}`, emptyOutDir: true, sourcemap: false })
    const driver = { assetsDir: 'tests/assets', rolldownOptions: { input: DRIVER } }
    await build({ ...quietly, build: { ...outDir('driver'), ...driver } })
    await build({ ...quietly, build: { ...outDir('service'), ssr: 'tests/faults/service.ts' } })
    await service.start()
  })
  afterEach(async () => {
    const errors = phones.flatMap(phone => phone.errors)
    await Promise.all(phones.map(phone => phone.close()))
    phones = []
    expect(errors).toEqual([])
  })
  afterAll(async () => {
    await service.kill()
    rmSync(folder, { recursive: true, force: true })
    rmSync(built, { recursive: true, force: true })
  })

  return {
    service,
    /** Looks into the services' database. Whoever changes it ends the service before: neither waits for the other. */
    ask<Row = any>(sql: string, ...values: SqlValue[]) {
      const database = new Database(dataFile)
      const rows = database.all<Row>(sql, ...values)
      database.close()
      return rows
    },
    /** What people have said in a chat, as the messaging service has it, save what the account has deleted. */
    log({ userId }: Me, { sid }: Talk) {
      const database = new Database(dataFile)
      const rows = database.all<{ id: string }>(
        `select id from chatMessages where session = ?2 and fromServer = 0
           and position > ifnull((select message from chatClearedSessions as cleared
             where userId = ?1 and cleared.session = chatMessages.session), 0)
         order by sequence`,
        userId,
        sid,
      )
      database.close()
      return rows.map(({ id }) => id)
    },
    newPhone() {
      const phone = new Phone(mkdtempSync(join(folder, 'phone-')), service)
      phones.push(phone)
      return phone
    },
  }
}

/** Writes so many messages, one after another. */
export async function writeMany(page: Page, talk: Talk, kind: 'text' | 'novel', count: number) {
  const before = await page.evaluate(() => phone.written.length)
  for (let index = 1; index <= count; index++) {
    await page.evaluate(([talk, kind]) => phone.begin(talk, kind), [talk, kind] as const)
    await page.waitForFunction(wanted => phone.written.length >= wanted, before + index, { polling: 20 })
  }
}
