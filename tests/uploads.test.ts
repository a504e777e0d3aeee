/*
 * Builds a small page, serves it from freshly started services and drives it in a browser to see
 * pictures chosen, sent and stored. The hooks fill `services`, the test fills `page`, and the
 * helpers read both, so a phone has to be opened before a picture is sent. One slowed connection
 * serves the whole test, and its last step counts what all the uploads before it left in the media
 * folder.
 */
import { readdirSync, readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { build } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { useBrowser } from './browser'
import type {} from './fixtures/uploads/main'
import { startFreshServices, type Services } from './fresh-services'

const { openPhone } = useBrowser()
const MB = 2 ** 20
let services: Services
let page: Page

beforeAll(async () => {
  const appFolder = 'node_modules/.fixtures/uploads'
  const rolldownOptions = { input: 'tests/fixtures/uploads/index.html' }
  await build({ publicDir: false, logLevel: 'error', build: { outDir: appFolder, emptyOutDir: true, rolldownOptions } })
  services = await startFreshServices({ appFolder })
})
// `services` is still undefined if the build or the start failed, hence the `?.`: the hook then
// adds no second error to the first.
afterAll(() => services?.close())

const PICTURE = readFileSync('public/static/common/login-logo.png')
/** What follows the end of a picture is not drawn. */
const pictureOf = (megabytes: number, fill: number) =>
  Buffer.concat([PICTURE, Buffer.alloc(megabytes * MB - PICTURE.length, fill)])

/** On a line that takes a second for two megabytes. */
async function openSlowPhone() {
  page = await openPhone('', { address: `${services.address}/tests/fixtures/uploads/index.html` })
  await page.evaluate(() => uploads.logIn('13800000001'))
  const devtools = await page.context().newCDPSession(page)
  // Bytes per second, where -1 means no limit: only the way up is slow, so the page itself loads
  // at full speed.
  const speed = { latency: 0, downloadThroughput: -1, uploadThroughput: 2 * MB }
  await devtools.send('Network.emulateNetworkConditions', { offline: false, ...speed })
}

/** Picks pictures of these sizes, and a text that bears a picture's name, and sends the first that may go; the user may change their mind at half of it. */
async function sendPicture(megabytes: number[], { cancel = false } = {}) {
  const chooser = page.waitForEvent('filechooser')
  // Not awaited here: the call ends only after files are chosen, which happens further down, so
  // waiting for it now would block for good.
  const sent = page.evaluate(async cancel => {
    const progress: number[] = []
    const abortHolder = { value: false }
    const progressHolder = {
      set value(percent: number) {
        progress.push(percent)
        if (cancel && percent >= 50) abortHolder.value = true
      },
    }
    try {
      const chooseRes = await uploads.chooseMultImages(9, ['album'], 'post')
      const address = await uploads.uploadCosFromChooseSingle({ chooseRes, progressHolder, abortHolder })
      return { progress, address }
    } catch (error) {
      // An error's own fields are copied to a plain object, because that is what comes out of the
      // page intact for the test to compare.
      return { progress, error: { ...(error as object) } }
    }
  }, cancel)
  // The index is also the fill byte, so the stored bytes tell which picture was sent: of `[11, 2]`
  // the second is padded with ones.
  const files = megabytes.map((size, index) => ({
    name: `${index}.png`,
    mimeType: 'image/png',
    buffer: pictureOf(size, index),
  }))
  const text = { name: 'text.png', mimeType: 'image/png', buffer: Buffer.from('no picture') }
  await (await chooser).setFiles([text, ...files])
  return sent
}

const storedFiles = () =>
  readdirSync(services.world.settings.mediaFolder, { recursive: true }).filter(name => String(name).endsWith('.png'))

test('pictures within the limit go up with progress, until the user cancels or the network is lost', async () => {
  await openSlowPhone()
  // That is told while the other one still goes up.
  const told = page.getByText('添加失败，图片尺寸过大').waitFor()
  const [{ progress, address }] = await Promise.all([sendPicture([11, 2]), told])
  expect(progress.length).toBeGreaterThan(3)
  expect(progress).toEqual(progress.toSorted((one, other) => one - other))
  expect(progress.at(-1)).toBe(100)
  const stored = Buffer.from(await (await fetch(services.address + address)).arrayBuffer())
  expect(stored.equals(pictureOf(2, 1))).toBe(true)

  expect(await sendPicture([4], { cancel: true })).toMatchObject({ error: { cancelled: true } })
  await page.route('**/media', route => route.abort())
  expect(await sendPicture([1])).toMatchObject({ error: { errMsg: 'request:fail abort' } })
  // Just the first upload left a file; the cancelled one and the one whose request was aborted
  // left none.
  expect(storedFiles()).toHaveLength(1)
})
