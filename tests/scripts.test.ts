import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { goBack, pageInFront, tapNext, useBrowser, visit } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const LIST = 'pages/kuolie/kuolie-script-list'
const DETAIL = 'pages/kuolie/kuolie-script-detail'
const READER = 'pages/kuolie/kuolie-script-read'

async function arrive(number: string, route: string) {
  const page = await openPhone('', { address: services.address, as: number })
  await visit(page, route)
  const detail = pageInFront(page, DETAIL)
  return {
    page,
    detail,
    reader: pageInFront(page, READER),
    comment: (text: string) => detail.locator('.comment-row:visible', { hasText: text }),
    count: async () => Number((await detail.getByRole('heading', { name: '评论' }).innerText()).replace(/\D/g, '')),
  }
}

/** Taps on, closes what is said over the page and sends the second answer of each choice, until something shows. */
async function playUntil(page: Page, text: string) {
  const reader = pageInFront(page, READER)
  const box = page.locator('.guide-talk-dialog:not(.talk-leave-active)')
  const send = reader.getByRole('button', { name: '发送' })
  await reader.locator('.note, .speech').first().waitFor()
  while (!(await page.getByText(text).last().isVisible())) {
    if (await send.isVisible()) {
      const { x, width } = (await send.boundingBox())!
      expect(x + width).toBeLessThan(page.viewportSize()!.width) // beside answers of any length
      await reader.locator('.option').nth(1).click()
      await send.click()
    } else if (await box.isVisible()) {
      await box.dispatchEvent('click', undefined, { timeout: 500 }).catch(() => {}) // it may have just closed
    } else {
      const area = reader.locator('.area')
      await area.click({ position: { x: 20, y: 400 }, timeout: 1000 }).catch(() => {}) // something may have come above it
    }
  }
}

/** Enough of it to be left in the middle, with an answer longer than its line. */
const shorten = (lines: number) =>
  services.world.database.run(
    `update scripts set lines = (
       select json_group_array(json(replace(value, '你先把钱付了再嫌', '你先把钱付了，再嫌它热，再嫌它化，最后再嫌它不够甜')))
       from json_each(lines) where key < ?)
     where name = '借一点风'`,
    lines,
  )

/** For a busy machine: three phones do much here. */
const LONG = { timeout: 240_000 }

test('a script is left half played and ended on another phone; comments show in both orders', LONG, async () => {
  shorten(18)
  const first = await arrive('13800000009', LIST)
  await tapNext(pageInFront(first.page, LIST).getByText('借一点风'))
  await tapNext(first.detail.getByRole('button', { name: '开始剧情' }))
  await first.page.getByText('您扮演的角色为').waitFor()
  await playUntil(first.page, '翻跟头')
  await first.reader.getByText('买一送一，别嫌。').waitFor()
  await goBack(first.page)
  await first.detail.waitFor()

  // A page that doesn't load forgets nothing.
  const player = await arrive('13800000009', LIST)
  const { page, detail, reader, comment, count } = player
  await pageInFront(page, LIST).getByRole('tab', { name: '玩过' }).click()
  await tapNext(pageInFront(page, LIST).locator('.played').getByText('借一点风'))
  await detail.getByText('剧本简介').waitFor()
  await page.route(/story\/detail/, route => route.abort(), { times: 1 })
  await tapNext(detail.getByRole('button', { name: '开始剧情' }))
  await tapNext(reader.getByRole('button', { name: '重试' }))
  await reader.getByText('翻跟头').waitFor()
  expect(await reader.getByText('买一送一，别嫌。').count()).toBe(1)
  expect(await page.locator('.scene-curtain').count()).toBe(0)
  await playUntil(page, '游玩结束')
  await goBack(page)
  await tapNext(detail.getByRole('button', { name: '开始剧情' }))
  await playUntil(page, '游玩结束')
  await page.getByRole('button', { name: '退出游玩' }).click()

  const before = await count()
  await detail.getByRole('button', { name: '评论' }).click()
  const composer = page.locator('.reply-edit-modal:visible')
  await composer.locator('textarea').fill('凉糕给我留一块')
  await composer.getByRole('button', { name: '发送' }).click()
  await comment('凉糕给我留一块').waitFor()
  await expect.poll(count).toBe(before + 1)
  const like = () => comment('化了也行').getByRole('button', { name: '赞', exact: true }).first()
  const likes = Number(await like().innerText())
  await Promise.all([page.waitForResponse(/story\/secure\/replyLike/), like().click()])
  await detail.getByRole('button', { name: '最新' }).click()
  await expect.poll(async () => Number(await like().innerText())).toBe(likes + 1)

  // Its author hears of it, and answers there.
  const author = await arrive('13800000001', 'pages/star/star-msg-list')
  await author.page.getByText('凉糕给我留一块').click()
  await tapNext(author.comment('凉糕给我留一块').getByRole('button', { name: '回复' }))
  const answer = author.page.locator('.reply-edit-modal:visible')
  await answer.locator('textarea').fill('早化了')
  await answer.getByRole('button', { name: '发送' }).click()
  const said = author.comment('凉糕给我留一块')
  await said.getByText('早化了').waitFor()
  // What is answered can be liked too, and both marks take each other's place.
  await said.getByRole('button', { name: '踩' }).last().click()
  await tapNext(said.getByRole('button', { name: '赞', exact: true }).last())
  await expect.poll(async () => (await said.locator('[aria-pressed=true]').allInnerTexts()).join().trim()).toBe('1')

  await tapNext(comment('凉糕给我留一块').getByRole('button', { name: '删除' }))
  await page.getByRole('button', { name: '确定' }).click()
  await comment('凉糕给我留一块').waitFor({ state: 'detached' })
  await detail.getByRole('button', { name: '热门' }).click()
  await comment('化了也行').waitFor()
  await expect.poll(async () => [await comment('凉糕给我留一块').count(), await count()]).toEqual([0, before])
})
