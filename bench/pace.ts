import type { Page } from 'playwright-core'
import { median } from './figures'

/**
 * In ms, by how far the processor is slowed: the job below on the machine where the limits were set. Commit 893399b tells
 * both apart: there it opened a chat in 40 ms, slowed four times in 119, where this job takes 21 and 95 in 61 and 220.
 */
const REFERENCE = { 1: 14, 4: 51 }

/** How many times longer than there the browser takes here: at least 1. */
export async function pace(page: Page, slower: keyof typeof REFERENCE) {
  const times = await page.evaluate(() =>
    Array.from({ length: 15 }, () => {
      const start = performance.now()
      const list = document.createElement('div')
      for (let row = 0; row < 300; row++) {
        const line = document.createElement('p')
        line.style.padding = `${row % 9}px`
        line.append(`第 ${row} 句`, document.createElement('b'))
        list.append(line)
      }
      document.body.append(list)
      void list.offsetHeight
      list.remove()
      return performance.now() - start
    }),
  )
  return Math.max(1, median(times) / REFERENCE[slower])
}
