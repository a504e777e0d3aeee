/*
 * Checks the teen mode from both sides: a guardian who starts it, changes the password and ends
 * it, and a child who tries to reach strangers or to get out. The first test goes through the
 * settings pages. The others start from openTeensPhone, which puts the account into the mode in
 * the database before the app opens. The ways out share one body, which runs the attempt and then
 * demands the chat page, the shortened tab bar and an unchanged status in the database.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { CustomMessageType } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import type { Account } from '../server/accounts/accounts'
import { setPassword } from '../server/accounts/teen-mode'
import { accountId, recordId } from '../server/ids'
import { notifyRoles } from '../server/messages/notices-between-roles'
import { seededRoleId } from '../server/seed/role-id'
import { follow, pageInFront, signIn, tapNext, told, useBrowser, visit } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const CHATS = 'pages/chat/chat-home'
/**
 * Pages further down the stack stay in the document but are inert, so texts and buttons are sought
 * only in the page on top.
 */
const front = (page: Page) => page.locator('.app-page:not([inert])')
const toast = (page: Page, text: string) => page.getByText(text, { exact: true }).waitFor()
/**
 * Fills in four digits without confirming. An existing password is checked as soon as it is
 * complete, while a new one also needs next.
 */
const type = (page: Page, password: string) => front(page).getByLabel('4位数字密码').fill(password)
const next = (page: Page) => tapNext(front(page).getByRole('button', { name: '下一步' }))
const tabs = (page: Page) => page.locator('.tab-bar').innerText()

async function openTeenMode(page: Page) {
  await page.locator('.tab-bar').getByText('我', { exact: true }).click()
  await tapNext(page.getByRole('button', { name: '设置', exact: true }))
  await tapNext(front(page).locator('.setting-row', { hasText: '青少年模式' }))
  await pageInFront(page, 'pages/my/my-child-model').waitFor()
}

test('a guardian begins the teen mode, changes its password and ends it', async () => {
  const page = await openPhone('', { address: services.address, as: '13800000001' })
  // Goes to the chats tab and reads the number at the start of the button's text. Without one
  // parseInt gives NaN, which counts as 0.
  const newFriends = async () => {
    await page.locator('.tab-bar').getByText('消息', { exact: true }).click()
    return Number.parseInt(await front(page).getByRole('button', { name: '新的朋友' }).innerText()) || 0
  }
  // The requests arrive some time after the page, so a count read at once could be 0 and spoil the
  // comparison at the end.
  await expect.poll(newFriends).toBeGreaterThan(0)
  const waiting = await newFriends()
  await openTeenMode(page)
  expect(await front(page).getByText('修改密码').count()).toBe(0)
  await tapNext(front(page).getByText('开启青少年模式', { exact: true }))
  await type(page, '2580')
  await next(page)
  await page.getByRole('heading', { name: '确认密码' }).waitFor()
  // One digit off on purpose. The first password is kept after the mismatch, so a single correct
  // entry then completes the step.
  await type(page, '2581')
  await next(page)
  await toast(page, '两次密码输入不一致')
  await type(page, '2580')
  await next(page)
  await toast(page, '青少年模式已开启')
  await pageInFront(page, 'pages/my/my-home').waitFor()
  await expect.poll(() => tabs(page)).not.toMatch(/星球|探索/)
  // The requests are hidden and not deleted: they are counted again once the mode has ended.
  await expect.poll(newFriends).toBe(0)
  const [from, to] = [seededRoleId('11/hades'), seededRoleId('01/sun-wukong')]
  // Arrives while the mode is on. With 3 waiting before, the page shows 0 now and must show 4 in
  // the end.
  notifyRoles(services.world, { from, to, kind: CustomMessageType.C2C_MESSAGE, text: '在吗' })

  await openTeenMode(page)
  await tapNext(front(page).getByText('修改密码'))
  await type(page, '1111')
  await toast(page, '密码错误，请重新输入')
  await page.waitForTimeout(500)
  await type(page, '2580')
  await page.getByText('请输入新密码').waitFor()
  await type(page, '2580')
  await next(page)
  // The refusal leaves the page at the same step, so another new password can be typed right away.
  await toast(page, '新密码不能与旧密码相同')
  await type(page, '1470')
  await next(page)
  await page.getByText('请再次输入新密码').waitFor()
  await type(page, '1470')
  await next(page)
  await toast(page, '修改密码成功')

  await tapNext(front(page).getByText('关闭青少年模式', { exact: true }))
  await type(page, '1470')
  await toast(page, '青少年模式已关闭')
  await pageInFront(page, 'pages/my/my-home').waitFor()
  // Both tabs must be back, in this order. The labels may stand on separate lines, which [^]
  // matches and a dot would not.
  await expect.poll(() => tabs(page)).toMatch(/星球[^]*探索/)
  await expect.poll(newFriends).toBe(waiting + 1)
})

const PHONE = '13800000002'
const BOND = recordId('bond destined jia-baoyu lin-daiyu')

/** Where a guardian has begun the teen mode and given the phone back. */
async function openTeensPhone() {
  const { database } = services.world
  const userId = accountId(PHONE)
  // Sets the same start whatever state the account was in. With the old password cleared,
  // setPassword can set one without being given a former one, and recorded wrong tries can not add
  // to those of the test.
  database.run('update accounts set adolescentStatus = 1, adolescentPassword = null where id = ?', userId)
  database.run('delete from wrongTries')
  // The account is read after the update, so that setPassword sees the row without its password.
  setPassword(database, database.one<Account>('select * from accounts where id = ?', userId)!, '2580', '')
  const page = await openPhone('', { address: services.address, as: PHONE })
  await pageInFront(page, CHATS).waitFor()
  return page
}

test('a child meets nobody but friends, and is told why', async () => {
  const page = await openTeensPhone()
  await front(page).getByRole('button', { name: '新的朋友' }).waitFor()
  expect(await front(page).getByText('搭子广场').count()).toBe(0)
  const tasks = await visit(page, 'pages/my/my-task-list')
  await tasks.getByText('和其他角色说5句话').waitFor()
  // Tasks that need strangers or the planet are left out of the list, and with them most of the
  // activity that opens boxes.
  expect(await tasks.getByText(/匹配|动态|关注|排行榜/).count()).toBe(0)
  expect(await tasks.getByRole('button', { name: '可打开' }).count()).toBe(1) // the others take more tasks
  const { id } = services.world.database.one<{ id: string }>("select id from roles where name = '孙悟空'")!
  const character = await visit(page, 'pages/role/role-detail', `roleId=${id}`)
  await character.getByText('所属作品').waitFor()
  // The character itself may be read about, but others who play it are not shown.
  expect(await character.getByText(/加载失败|同体演绎/).count()).toBe(0)

  const stranger = seededRoleId('11/hades')
  // The same refusal is expected twice, for befriending from the role's page and for a message in
  // a chat opened directly by its sid.
  const home = await visit(page, 'pages/role/role-home', `id=${stranger}`)
  await tapNext(home.getByRole('button', { name: '好友', exact: true }))
  await told(page, '只能和已有的好友互动')
  const chat = await visit(page, 'pages/chat/chat-c2c', `sid=${genR2RSid([seededRoleId('02/lin-daiyu'), stranger])}`)
  await chat.locator('textarea').fill('你好')
  await tapNext(chat.getByRole('button', { name: '发送' }))
  await told(page, '只能和已有的好友互动')
  // Two groups for comparison: the first offers its input under the role's name, the second shows
  // a notice instead.
  const amongFriends = await visit(page, 'pages/chat/chat-c2cgroup', 'sid=100000005')
  await amongFriends.getByPlaceholder('当前身份: 林黛玉').waitFor()
  const withStrangers = await visit(page, 'pages/chat/chat-c2cgroup', 'sid=100000001')
  await withStrangers.getByText('只能在好友群里发言').waitFor()

  // What ties it to a stranger it may end.
  services.world.database.run('update bondMembers set userRoleId = ? where bondId = ? and position = 1', stranger, BOND)
  // Opened after the member was replaced, so the page shows a bond with the stranger. The
  // application to end it goes through, though the other side gets no message.
  const bond = await visit(page, 'pages/bonds/bond-detail', `bondRelationId=${BOND}`)
  await tapNext(bond.getByText('解除羁绊'))
  await tapNext(page.getByText('协商解除'))
  const release = pageInFront(page, 'pages/bonds/bond-release')
  await tapNext(release.getByRole('button', { name: '发送申请' }))
  await page.getByRole('dialog').getByRole('button', { name: '确定', exact: true }).click()
  await told(page, '已申请，哈迪斯收不到消息')
  // A link to a planet page ends at the chats.
  await follow(page, 'pages/star/star-topic-post-list?topic=x')
  await pageInFront(page, CHATS).waitFor()
})

const followLink = (page: Page) => follow(page, 'pages/star/star-home')

async function goTo(page: Page, route: string) {
  // A new hash alone does not load the document again, so the reload is what makes this a start at
  // that address.
  await page.goto(`${services.address}/#/${route}`)
  await page.reload()
}

test.each<[string, (page: Page) => Promise<unknown>]>([
  ['the address of the planet home', page => goTo(page, 'pages/star/star-home')],
  ['the address of the explore tab', page => goTo(page, 'pages/kuolie/kuolie-explore')],
  ['a link while the app runs', followLink],
  ['the address of the composer', page => goTo(page, 'pages/star/star-publish?type=2')],
  [
    'a forgotten record and a start that can not ask for the mode',
    async page => {
      // Neither request can tell the app about the mode, and the record on the phone is removed as
      // well. The start must still not open the planet.
      for (const path of ['sys/init', 'user/getAdolescentModel']) {
        await page.route(`**/v1/${path}*`, route => route.abort())
      }
      await page.evaluate(() => {
        for (const key of Object.keys(localStorage)) if (key.startsWith('adolescent')) localStorage.removeItem(key)
      })
      await goTo(page, 'pages/star/star-home')
    },
  ],
  [
    'a new login',
    async page => {
      await page.locator('.tab-bar').getByText('我', { exact: true }).click()
      await tapNext(page.getByRole('button', { name: '设置', exact: true }))
      await tapNext(page.getByRole('button', { name: '退出登录' }))
      await signIn(page, PHONE)
    },
  ],
  [
    'guesses, and a clock that has gone on',
    async page => {
      await openTeenMode(page)
      await tapNext(front(page).getByText('关闭青少年模式', { exact: true }))
      for (const guess of ['0000', '1111', '1234', '4321', '9999']) {
        await type(page, guess)
        await toast(page, '密码错误，请重新输入')
        await page.getByText('密码错误，请重新输入').waitFor({ state: 'hidden' }) // the next one is told anew
      }
      await page.evaluate(() => {
        // The original function is kept first, or the new one would call itself without end.
        const now = Date.now
        Date.now = () => now() + 30 * 86_400_000
      })
      // The sixth entry is the right password, yet five wrong ones have locked it. The phone's
      // clock is 30 days ahead by now, which must not shorten the ten minutes.
      await type(page, '2580')
      await toast(page, '错误次数过多，请10分钟后再试')
      await followLink(page)
    },
  ],
  [
    'a record that knows of no password',
    async page => {
      await page.route('**/v1/user/getAdolescentModel*', async route => {
        const response = await route.fetch()
        const reply = await response.json()
        // Keeps the real reply but claims that no password was set, so the page offers to choose
        // one. The services know better and ask for the old password.
        await route.fulfill({ response, json: { ...reply, data: { adolescentStatus: 1, isSetPassword: false } } })
      })
      await openTeenMode(page)
      await tapNext(front(page).getByText('关闭青少年模式', { exact: true }))
      await type(page, '1234')
      await next(page)
      await page.getByRole('heading', { name: '确认密码' }).waitFor()
      await type(page, '1234')
      await next(page)
      await toast(page, '请先验证原密码')
      await followLink(page)
    },
  ],
])('no child leaves the teen mode by %s', async (_, attempt) => {
  const page = await openTeensPhone()
  await attempt(page)
  await pageInFront(page, CHATS).waitFor()
  await expect.poll(() => tabs(page)).not.toMatch(/星球|探索/)
  // The page could merely look as if the mode were on, so the account itself is asked too.
  expect(
    services.world.database.one('select adolescentStatus as mode from accounts where id = ?', accountId(PHONE)),
  ).toEqual({ mode: 1 })
})
