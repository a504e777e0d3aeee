import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { LOCAL_APP } from '../server/local-build.mjs'
import { follow, goBack, pageInFront, useBrowser } from './browser'
import { startFreshServices, type Services } from './fresh-services'

const { openPhone } = useBrowser()
let services: Services
let appFolder = ''
beforeAll(async () => {
  appFolder = mkdtempSync(join(tmpdir(), 'release-'))
  cpSync(LOCAL_APP, appFolder, { recursive: true })
  services = await startFreshServices({ appFolder })
})
afterAll(async () => {
  await services?.close()
  rmSync(appFolder, { recursive: true })
})

/** Every script gets another name, as after a change; those of the old build are gone. */
function release() {
  const assets = join(appFolder, 'assets')
  const scripts = readdirSync(assets).filter(name => name.endsWith('.js'))
  const renamed = (text: string) =>
    text.replace(/[\w.-]+\.js\b/g, name => (scripts.includes(name) ? name.replace('.js', '-next.js') : name))
  for (const name of scripts) {
    writeFileSync(join(assets, renamed(name)), renamed(readFileSync(join(assets, name), 'utf8')))
    rmSync(join(assets, name))
  }
  const document = join(appFolder, 'index.html')
  writeFileSync(document, renamed(readFileSync(document, 'utf8')))
}

test('a change in one file leaves the names of the others: what many import is named by the document alone', () => {
  const [, text] = readFileSync(`${LOCAL_APP}/index.html`, 'utf8').match(/<script type="importmap">(.+?)<\/script>/)!
  const { imports } = JSON.parse(text!) as { imports: Record<string, string> }
  const shared = Object.values(imports).map(path => path.replace('./assets/', ''))
  expect(shared).toContainEqual(expect.stringMatching(/^chat-.+\.js$/))

  const scripts = readdirSync(`${LOCAL_APP}/assets`).filter(name => name.endsWith('.js'))
  const importers: Record<string, string[]> = {}
  for (const script of scripts) {
    const text = readFileSync(`${LOCAL_APP}/assets/${script}`, 'utf8')
    expect(shared.filter(name => text.includes(name))).toEqual([])
    for (const [, name] of text.matchAll(/(?:from|import)\s*["'`]\.\/([\w.-]+\.js)["'`]/g))
      if (scripts.includes(name!)) (importers[name!] ??= []).push(script)
  }
  // Another one belongs to the shared files of `vite.config.ts`.
  expect(Object.values(importers).filter(({ length }) => length > 3)).toEqual([])
})

test('a release takes nothing from whoever has the app open: pictures go out, and what is being written stays', async () => {
  // The browser notes 250 files by itself: fewer than the app has fetched by then.
  const noteAll = () => performance.setResourceTimingBufferSize(5000)
  const page = await openPhone('', {
    address: services.address,
    prepare: page => page.addInitScript(noteAll),
    as: '13800000001',
  })
  await pageInFront(page, 'pages/chat/chat-home').getByText('林黛玉', { exact: true }).click()
  const chat = pageInFront(page, 'pages/chat/chat-c2c')
  const field = chat.getByPlaceholder('当前身份')
  await field.waitFor()
  // The last of what is fetched ahead.
  await page.waitForFunction(() => performance.getEntries().some(({ name }) => /\/media-[\w-]+\.js/.test(name)))
  release()

  const sentPictures = () =>
    services.world.database.all("select 1 from chatMessages where type = 'TIMImageElem'").length
  const before = sentPictures()
  await field.tap()
  const choosing = page.waitForEvent('filechooser')
  await chat.getByRole('button', { name: '图片' }).tap()
  await (await choosing).setFiles('public/static/common/login-logo.png')
  const picture = chat.locator('article').last().locator('.message-image')
  await picture.waitFor()
  await expect.poll(sentPictures).toBe(before + 1)

  await field.fill('花锄还没还')
  const renewed = page.waitForEvent('domcontentloaded')
  await follow(page, 'pages/test/gallery?subject=dialogs') // nobody fetches it ahead
  await renewed
  await pageInFront(page, 'pages/test/gallery').locator('[data-sample]').first().waitFor()
  await goBack(page)
  await expect.poll(() => field.inputValue()).toBe('花锄还没还')
  await picture.waitFor()
  expect(await page.locator('script[type=module][src]').getAttribute('src')).toContain('-next.js')
})
