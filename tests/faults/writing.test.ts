import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { pageInFront, signIn, tapNext } from '../browser'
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

/** The answers to a new post, as long as the network keeps them. */
async function holdAnswers(page: Page) {
  const requests = '**/v1/post/secure/post'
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
  await writing.field.pressSequentially('好', { delay: 1200 }) // the last second may be lost
  await phone.kill()

  const second = await phone.open()
  const again = await openComposer(second)
  expect(await again.field.inputValue()).toContain(TEXT)
  const { lose } = await holdAnswers(second)
  lose()
  await again.publish.click()
  await second.getByText('网络波动').waitFor()
  await phone.kill()

  const third = await phone.open()
  const last = await openComposer(third)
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
  await fourth.goBack()
  const more = await openComposer(fourth)
  expect(await more.field.inputValue()).toBe('伞在门后。')
  await more.field.fill('伞在门后，灯在桌上。')
  answers.bring()
  await fourth.getByText('发布成功').waitFor()
  await answers.stop()
  await tapNext(more.publish)
  const posts = (text: string) => home(fourth).locator('article:visible', { hasText: text })
  await posts('灯在桌上').waitFor()
  expect(await posts('伞在门后。').count()).toBe(1)
  expect(await posts(TEXT).count()).toBe(1)
})
