/*
 * Measures the message store in a real browser, through the functions that the served page puts on
 * `bench`. It fills the store with 100,000 messages, times reads and searches there, then raw
 * inserts and syncs in turn, and holds the figures against limits. The limit for the sync is a
 * share of the raw insert's speed, not a time, so it moves with the machine.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { expect, it } from 'vitest'
import { findBrowser } from '../scripts/find-browser.mjs'
import { serveHostPage } from '../tests/fixtures/host/serve'
import type {} from './store/page'
import { median, report } from './figures'

const PEERS = 100

it('reads and stores messages fast beside 100,000 stored ones', async () => {
  const served = await serveHostPage('bench/store/page.html')
  // A profile on disk, as people have it: in a private window the private file system is several times slower.
  const profile = await mkdtemp(join(tmpdir(), 'bench-'))
  const browser = await chromium.launchPersistentContext(profile, { executablePath: findBrowser() })
  try {
    const page = await browser.newPage()
    await page.goto(served.address)
    let sequence = 1001
    // Gives the first number of a fresh stretch: 1001, then 1101, then 1201. A stretch used twice
    // would repeat message ids, and `insertRaw` inserts with `ignore`.
    const next = (perPeer: number) => (sequence += perPeer) - perPeer
    for (let part = 0; part < 10; part++) {
      await page.evaluate(([peers, first]) => bench.insertRaw(peers!, 100, first!), [PEERS, next(100)])
    }

    const reads = await page.evaluate(peers => bench.readNewest(peers, 300), PEERS)
    report('newest 20 of a conversation, median', median(reads), 'ms')

    const searches: number[] = []
    // The stored texts are one sentence cut at 0 to 9 characters, so the first word stays in four
    // of ten, the second in all, and the third is in none.
    for (const keyword of ['月色', '河堤慢慢', '天涯']) {
      searches.push(
        median(await page.evaluate(([peers, word]) => bench.search(Number(peers), String(word)), [PEERS, keyword])),
      )
      report(`search for ${keyword} in all conversations, median`, searches.at(-1)!, 'ms')
    }

    const raw: number[] = []
    const synced: number[] = []
    const blocked: number[] = []
    for (let round = 0; round < 5; round++) {
      raw.push(await page.evaluate(([peers, first]) => bench.insertRaw(peers!, 100, first!), [PEERS, next(100)]))
      const sync = await page.evaluate(([peers, first]) => bench.syncArrived(peers!, 100, first!), [PEERS, next(100)])
      synced.push(sync.time)
      blocked.push(sync.blocked)
    }
    // 100,000 from the start and five rounds of 10,000 raw and 10,000 synced: a lost or ignored
    // message would show here.
    expect(await page.evaluate(() => bench.countMessages())).toBe(200_000)
    report('10,000 messages, raw insert', median(raw), 'ms')
    report('10,000 messages, synced from their pages', median(synced), 'ms')
    report('rate of the sync against the raw insert', median(raw) / median(synced), '(at least 0.5)')
    report('longest time the page was blocked', Math.max(...blocked), 'ms')

    expect(median(reads)).toBeLessThan(5)
    expect(Math.max(...searches)).toBeLessThan(100)
    expect(median(raw) / median(synced)).toBeGreaterThanOrEqual(0.5)
    expect(Math.max(...blocked)).toBeLessThan(50)
  } finally {
    await browser.close()
    await served.close()
    await rm(profile, { recursive: true, force: true })
  }
})
