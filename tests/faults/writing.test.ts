import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { goBack, pageInFront, signIn, tapNext } from '../browser'
import { useWorld } from './kit'

const { newPhone } = useWorld()

const home = (page: Page) => pageInFront(page, 'pages/star/star-home')

async function openComposer(page: Page) {
  await home(page).waitFor()
  await tapNext(page.locator('.tab-bar').getByRole('button', { name: '发布' }))
  const composer = pageInFront(page, 'pages/star/star-publish')
  const field = composer.locator('textarea')
  await field.waitFor()
  return { composer, field, publish: composer.getByRole('button', { name: '发布', exact: true }) }
}

/** In the page: whether these words stand in its database. */
async function isStored(words: string) {
  const databases = await (await navigator.storage.getDirectory()).getDirectoryHandle('databases')
  async function holds(folder: FileSystemDirectoryHandle): Promise<boolean> {
    for await (const entry of folder.values())
      if (entry.kind === 'directory' ? await holds(entry) : (await (await entry.getFile()).text()).includes(words))
        return true
    return false
  }
  return holds(databases)
}

/** The answers to a new post or comment, as long as the network keeps them. */
async function holdAnswers(page: Page, requests = '**/v1/post/secure/post') {
  let lose!: () => void
  let bring!: () => void
  const end = new Promise<boolean>(resolve => ([lose, bring] = [() => resolve(false), () => resolve(true)]))
  let posted!: () => void
  const isPosted = new Promise<void>(resolve => (posted = resolve))
  await page.route(requests, async route => {
    const response = await route.fetch()
    posted()
    await ((await end) ? route.fulfill({ response }) : route.abort())
  })
  return { isPosted, lose, bring, stop: () => page.unroute(requests) }
}

test('whatever is killed, and whenever: the login stays, no word is lost, and a post is published once', async () => {
  const TEXT = '雨停以前，谁也别走。'
  const phone = newPhone()
  const first = await phone.open()
  await signIn(first, '13800000001')
  await home(first).waitFor()
  await phone.kill()

  const writing = await openComposer(await phone.open())
  await writing.field.pressSequentially(TEXT, { delay: 200 })
  await expect.poll(() => phone.page.evaluate(isStored, TEXT)).toBe(true) // soon: the last second may be lost
  await phone.kill()

  const second = await phone.open()
  const again = await openComposer(second)
  // A field may be there before the phone has read what was written in it.
  await expect.poll(() => again.field.inputValue()).toContain(TEXT)
  const { lose } = await holdAnswers(second)
  lose()
  await again.publish.click()
  await second.getByText('网络波动').waitFor()
  await phone.kill()

  const third = await phone.open()
  const last = await openComposer(third)
  await expect.poll(() => last.field.inputValue()).toContain(TEXT)
  await last.publish.click()
  await third.getByText('发布成功').waitFor()
  await phone.kill()

  // Its answer comes when the user has left, and begun to write more.
  const fourth = await phone.open()
  const next = await openComposer(fourth)
  expect(await next.field.inputValue()).toBe('')
  await next.field.fill('伞在门后。')
  const answers = await holdAnswers(fourth)
  await next.publish.click()
  await answers.isPosted
  await goBack(fourth)
  const more = await openComposer(fourth)
  await expect.poll(() => more.field.inputValue()).toBe('伞在门后。')
  await more.field.fill('伞在门后，灯在桌上。')
  answers.bring()
  await fourth.getByText('发布成功').waitFor()
  await answers.stop()
  await tapNext(more.publish)
  const posts = (text: string) => home(fourth).locator('article:visible', { hasText: text })
  await posts('灯在桌上').waitFor()
  await expect.poll(() => posts('伞在门后。').count()).toBe(1)
  await expect.poll(() => posts(TEXT).count()).toBe(1)

  const comment = async (page: Page) => {
    await tapNext(home(page).locator('article:visible', { hasText: '灯在桌上' }).getByRole('button', { name: '评论' }))
    const composer = page.locator('.reply-edit-modal:visible')
    await composer.waitFor()
    return { field: composer.locator('textarea'), send: composer.getByRole('button', { name: '发送' }) }
  }
  const reply = await comment(fourth)
  await reply.field.fill('灯油不多了。')
  const lost = await holdAnswers(fourth, '**/v1/reply/secure/reply')
  lost.lose()
  await reply.send.click()
  await fourth.getByText('网络波动').waitFor()
  await phone.kill()

  const fifth = await phone.open()
  await home(fifth).getByRole('tab', { name: '取经路上' }).click()
  const replyAgain = await comment(fifth)
  await expect.poll(() => replyAgain.field.inputValue()).toBe('灯油不多了。')
  await replyAgain.send.click()
  await replyAgain.field.waitFor({ state: 'hidden' }) // it has been answered
  const comments = pageInFront(fifth, 'pages/star/star-post-detail').locator('.comment-row')
  await comments.first().waitFor()
  expect(await comments.count()).toBe(1)
})
