import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { signIn } from '../browser'
import type { Phone } from './kit'

const homes = ['pages/star/star-home', 'pages/my/my-home']
const front = '.app-page:not([inert])'
export const routeOf = (page: Page) => page.locator(front).last().getAttribute('data-route', { timeout: 5000 })

/** What somebody does who only wants to get on: the first of these that is there. */
const moves: ((page: Locator) => Locator)[] = [
  page => page.getByRole('button', { name: '确定', exact: true }),
  page => page.locator('.step-guide'),
  page => page.locator('.guide-talk-dialog .talk'),
  page => page.getByLabel('发送').and(page.locator('button:enabled')),
  page => page.locator('.opening .choice .option').first(),
  page => page.locator('.opening .choice button').first(),
  page => page.getByRole('radio', { name: '悬疑', checked: false }),
  page => page.getByRole('button', { name: /先去逛逛|跳过，直接进入|我很了解，跳过/ }),
  page => page.locator('.main-button:enabled'),
  page => page.locator('.question .submit:enabled').and(page.locator('[aria-pressed=true] ~ .submit')),
  page => page.locator('.question .option:enabled'),
  page => page.getByRole('button', { name: '点击重试' }),
  page => page.locator('.role-grid button').first(),
  page => page.locator('.role-choose').getByRole('button', { name: '确认', exact: true }).first(),
  page => page.locator('.opening'),
  page => page.locator('.welcome'),
]
export async function move(page: Page) {
  for (const find of moves) {
    const target = find(page.locator(front).last()).last()
    if (await target.isVisible()) return target.click({ timeout: 2000 }).catch(() => {}) // it has just gone
  }
}

/** Where the phone knows itself to be on the way in. */
export const stepOf = (page: Page) =>
  page.evaluate(() => {
    const kept = (end: string) => {
      const key = Object.keys(localStorage).find(key => key.endsWith(end))
      return key && JSON.parse(localStorage.getItem(key)!)
    }
    const { page, talk } = kept('_first_run') ?? {}
    return JSON.stringify([location.hash.split('?')[0], kept('_guide_step_records')?.at(-1), page, talk?.index])
  })

/** From the first login to a home; `meet` comes before each move. */
export async function arrive(phone: Phone, number: string, meet: () => Promise<unknown> = async () => {}) {
  await phone.open()
  await signIn(phone.page, number)
  await expect.poll(() => routeOf(phone.page)).toMatch(/guide/)
  const passed = new Set<string>()
  for (let turn = 0; ; turn++) {
    const route = (await routeOf(phone.page).catch(() => '')) ?? ''
    if (homes.includes(route)) return [...passed]
    expect(turn, `stays on ${route}`).toBeLessThan(500)
    if (route) passed.add(route)
    await meet()
    await move(phone.page)
    await phone.page.waitForTimeout(300)
  }
}
