import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { decideApplication } from '../server/roles/applications'
import { approveWaiting } from '../server/roles/avatar-reviews'
import { homeSkins } from '../src/features/role-home/skins'
import { accountId } from '../server/ids'
import { seededRoleId } from '../server/seed/role-id'
import {
  follow,
  goBack,
  inStep,
  openChats,
  pageInFront,
  signIn,
  skipOpening,
  tapNext,
  useBrowser,
  visit,
} from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const HOME = 'pages/role/role-home'
const CROPPER = 'pages/common/components/u-avatar-cropper/u-avatar-cropper'

const arrive = (phone: string) => openPhone('', { address: services.address, as: phone })

const visitSeeded = (page: Page, role: string) => visitRole(page, seededRoleId(role))

async function visitRole(page: Page, userRoleId: string) {
  const home = await visit(page, HOME, `id=${userRoleId}`)
  await home.getByRole('heading', { level: 1 }).waitFor()
  return home
}

test('an owner changes the words at home, and a guest reads them, follows and comes back to the same post', async () => {
  const [owner, guest] = await Promise.all([arrive('13800000002'), arrive('13800000005')])
  await owner.locator('.tab-bar').getByText('我', { exact: true }).click()
  const mine = pageInFront(owner, 'pages/my/my-home')
  await mine.getByText('花谢花飞，也要有人写下来。').click()
  const dialog = owner.getByRole('dialog').filter({ hasText: '编辑签名' })
  await dialog.locator('textarea').fill('   ')
  await dialog.getByRole('button', { name: '确定' }).click()
  await owner.getByText('编辑签名不能为空或全部空格').waitFor()
  await dialog.locator('textarea').fill('今日不葬花，晒诗。')
  await tapNext(dialog.getByRole('button', { name: '确定' }))
  await mine.getByText('今日不葬花，晒诗。').waitFor()

  // Who has no card for a bond yet buys one on the way to a friend.
  await tapNext(mine.getByRole('button', { name: '绑定羁绊' }))
  await owner.getByRole('button', { name: '前往获取' }).click()
  const shop = owner.locator('.bottom-sheet')
  await shop.getByRole('button', { name: '购买' }).click()
  await owner.getByText('请选择一个羁绊卡~').waitFor()
  await shop.getByRole('button', { name: '隔壁邻居' }).click()
  await shop.getByRole('button', { name: '购买' }).click()
  await pageInFront(owner, 'pages/chat/chat-friend-list').getByText('孙悟空').waitFor()
  const { count } = services.world.database.one<{ count: number }>(
    "select count from bag join items on items.id = itemId where userId = ? and name = '隔壁邻居'",
    accountId('13800000002'),
  )!
  expect(count).toBe(1)

  const home = await visitSeeded(guest, '02/lin-daiyu')
  await home.getByText('今日不葬花，晒诗。').waitFor()
  expect(await home.getByRole('button', { name: '编辑资料' }).count()).toBe(0)
  await tapNext(home.getByRole('button', { name: '关注', exact: true }))
  await home.getByRole('button', { name: '已关注' }).waitFor()

  await home.getByRole('tab', { name: '动态' }).click()
  const posts = home.locator('article')
  await posts.first().waitFor()
  const post = posts.nth(2)
  await post.scrollIntoViewIfNeeded() // pictures that come in would move it from under the finger
  const id = await post.getAttribute('data-post')
  const scrolled = () =>
    guest
      .locator(`[data-route="${HOME}"] .scroll-area`)
      .first()
      .evaluate(area => area.scrollTop)
  await post.scrollIntoViewIfNeeded()
  // What comes in above the place moves it later.
  const missing = () =>
    home
      .locator('article img')
      .evaluateAll(all =>
        all.filter(it => it.getBoundingClientRect().top < innerHeight && !(it as HTMLImageElement).complete),
      )
  await expect.poll(missing).toEqual([])
  await guest.waitForTimeout(500) // two taps that follow each other sooner count as one
  // Pictures that are still coming in push the text away from under a finger.
  await post.locator('.content').first().dispatchEvent('click')
  await pageInFront(guest, 'pages/star/star-post-detail')
    .or(pageInFront(guest, 'pages/star/star-video-detail'))
    .waitFor()
  const before = await scrolled()
  expect(before).toBeGreaterThan(0)
  await goBack(guest)
  await home.locator(`[data-post="${id}"]`).waitFor()
  expect(await scrolled()).toBe(before)

  // Whose posts the guest doesn't want to see is left without them at once, and has them back at once.
  const toggle = async () => {
    const settings = await visit(guest, 'pages/role/role-setting', `id=${seededRoleId('02/lin-daiyu')}`)
    await tapNext(settings.getByText('不看TA的'))
  }
  await toggle()
  await tapNext(guest.getByRole('button', { name: '确定' }))
  await guest.locator(`[data-route="${HOME}"] article`).first().waitFor({ state: 'detached' })
  await goBack(guest)
  await toggle()
  await guest.locator(`[data-route="${HOME}"] article`).first().waitFor({ state: 'attached' })
})

test('a role that its player has hidden is gone for guests', async () => {
  services.world.database.run('update userRoles set isHide = 1 where id = ?', seededRoleId('06/cao-cao'))
  const guest = await arrive('13800000007')
  const home = await visitSeeded(guest, '06/cao-cao')
  await home.getByText('此角色被吸入了黑洞，找不到了哦~').waitFor()
  expect(await home.getByRole('button', { name: '发消息' }).or(home.getByText('送礼物')).count()).toBe(0)
  expect(await home.getByRole('tab').count()).toBe(0)
})

test('who wants a master buys the gift that goes with the request, on the master’s own page', async () => {
  const page = await arrive('13800000003')
  const home = await visitSeeded(page, '02/lin-daiyu')
  await home.getByText('TA的师徒').scrollIntoViewIfNeeded()
  await tapNext(home.getByRole('button', { name: '拜TA为师' }))
  const shop = page.getByRole('dialog').filter({ hasText: '初始名师值' })
  await shop.getByRole('button', { name: '购买' }).click()
  await page.getByText('请选择一个拜师礼~').waitFor()
  await shop.getByRole('button', { name: '书斋' }).click()
  await tapNext(shop.getByRole('button', { name: '购买' }))
  await pageInFront(page, 'pages/apprentice/apprentice-apply').waitFor()
})

test('the master of a role shows on its home once the network is back', async () => {
  const page = await arrive('13800000004')
  const { discipleId } = services.world.database.one<{ discipleId: string }>(
    'select discipleId from apprenticeships where endedAt is null',
  )!
  const home = await visitRole(page, discipleId)
  await home.getByText('TA的师徒').scrollIntoViewIfNeeded()
  await home.getByRole('button', { name: /拜TA为师|去师徒广场/ }).waitFor()
  await page.context().setOffline(true)
  await tapNext(home.getByRole('tab', { name: '师父' }))
  await page.context().setOffline(false)
  await home.getByText('名师值').waitFor()
})

test('another role gets a home of its own, whatever answer of the last one is still on its way', async () => {
  const page = await arrive('13800000003')
  await page.route(
    /userRole\/profile/,
    async route => {
      await new Promise(resolve => setTimeout(resolve, 1500))
      await route.continue()
    },
    { times: 1 },
  )
  await page.locator('.tab-bar').getByText('我', { exact: true }).click()
  const mine = pageInFront(page, 'pages/my/my-home')
  await mine.getByRole('button', { name: '切换角色' }).click()
  const chooser = pageInFront(page, 'pages/role/role-choose-horizontal-division')
  await tapNext(chooser.getByRole('button', { name: '上皮' }))
  await mine.getByRole('heading', { name: '诸葛亮' }).waitFor()
  await page.waitForTimeout(1500) // by then the held answer has come
  expect(await mine.getByRole('heading', { level: 1 }).allInnerTexts()).toEqual(['诸葛亮'])
})

const PICTURE = fileURLToPath(new URL('../public/static/xiaoyingbao/pic_wink.png', import.meta.url))

/** A new account, which plays its first role and has its first 云栖币. */
async function arriveNew(phone: string) {
  const page = await openPhone('', { address: services.address })
  await signIn(page, phone)
  await skipOpening(page)
  const chooser = pageInFront(page, 'pages/role/role-choose-horizontal-division')
  await chooser.getByRole('search').first().click()
  await chooser.locator('.role-search').getByRole('searchbox').fill('雷震子')
  await chooser.locator('.role-search').getByRole('button', { name: '选择' }).first().click()
  const { database } = services.world
  const newest = () => database.one('select id, usableQib from accounts order by createdAt desc limit 1')
  await expect.poll(newest).toMatchObject({ usableQib: 100 })
  // No prompt for a rating comes in between.
  database.insert('ratingPrompts', { userId: newest().id, triggerType: 0, shownAt: Date.now() })
  await openChats(page)
  return page
}

/** Through what the app asks before the phone opens its album. */
async function givePicture(page: Page, answers: string[]) {
  const choosing = page.waitForEvent('filechooser')
  for (const name of answers) await page.getByRole('dialog').getByRole('button', { name }).click()
  await (await choosing).setFiles(PICTURE)
  await pageInFront(page, CROPPER).getByRole('button', { name: '确定' }).click()
}

test('a new character is asked for, refused, mended, approved, played and dressed, as its guests see', async () => {
  const page = await arriveNew('13900000201')
  const form = pageInFront(page, 'pages/role/role-create-form-step')
  const next = form.getByRole('button', { name: /下一步|提交修改/ })
  await follow(page, 'pages/role/role-create-type-select?type=2')
  await page.getByRole('button', { name: '创建角色' }).click()
  await form.getByPlaceholder('输入角色名称').fill('盐')
  await tapNext(next)
  for (const [label, text] of [
    ['年龄', '17'],
    ['身高', '160'],
  ] as const) {
    await form.getByLabel(label).fill(text)
  }
  for (const field of await form.locator('textarea').all()) await field.fill('从海里来，爱晒太阳。')
  await form.getByRole('radio', { name: '女' }).click()
  await form.getByRole('radio', { name: '云栖镇' }).click()
  await form.getByText('审核通过后，添加至我的角色').click()
  await tapNext(next)
  await page.getByText('请选择角色头像').waitFor()
  const choosing = page.waitForEvent('filechooser')
  await form.getByRole('button', { name: '角色头像' }).click()
  await (await choosing).setFiles(PICTURE)
  await page.getByRole('button', { name: '确定' }).click()
  await form.getByRole('button', { name: '角色头像' }).locator('img').waitFor()
  await tapNext(next)

  const list = pageInFront(page, 'pages/role/role-apply-list')
  const decide = (isGood: boolean) => {
    const { id } = services.world.database.one<{ id: string }>('select id from roleApplications where status = 1')!
    decideApplication(services.world, id, isGood)
  }
  await list.getByText('审核中').waitFor()
  decide(false)
  await inStep(page)
  await page.reload()
  await list.getByRole('button', { name: '重新编辑' }).click()
  await expect.poll(() => form.getByLabel('角色名称').inputValue()).toBe('盐')
  await tapNext(next)
  await page.getByText('请修改后再提交').waitFor()
  await form.getByLabel('角色名称').fill('小盐')
  await tapNext(next)
  await list.getByText('审核中').waitFor()
  decide(true)
  await inStep(page)
  await page.reload()
  await list.getByText('已通过').waitFor()
  await tapNext(list.getByText('小盐'))
  await page.locator('.tab-bar').getByText('我', { exact: true }).click()
  const mine = pageInFront(page, 'pages/my/my-home')
  await mine.getByRole('heading', { name: '小盐' }).waitFor()

  await tapNext(mine.getByRole('button', { name: '设置资料' }))
  const edit = pageInFront(page, 'pages/role/role-edit')
  await tapNext(edit.getByText('头像', { exact: true }))
  await tapNext(page.getByRole('button', { name: '上传自己的头像' }))
  await givePicture(page, ['继续', '确定'])
  await page.getByText('自定义上传的头像，将在审核通过后可见').waitFor()
  approveWaiting(services.world, 0)
  await goBack(page)
  await tapNext(edit.getByText('主页背景图'))
  await page.getByRole('menuitem', { name: '从相册选择' }).click()
  await givePicture(page, ['继续'])
  await tapNext(edit.getByText('个性签名'))
  await page.getByRole('dialog').locator('textarea').fill('今天也在岸上晒太阳。')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await tapNext(edit.getByText('我推/我CP'))
  await page.getByPlaceholder('搜索或添加标签').fill('#晒盐人')
  await tapNext(page.getByRole('button', { name: '创建新话题' }))
  await page.getByRole('button', { name: '删除晒盐人' }).waitFor()
  await tapNext(page.getByText('完成'))

  // Who has nothing to wear yet is led to the store, and from there to the role.
  await tapNext(edit.getByText('个性装扮'))
  const wardrobe = pageInFront(page, 'pages/my/my-makeup')
  await wardrobe.getByRole('tab', { name: '主页主题' }).click()
  const ice = wardrobe.getByRole('listitem').filter({ hasText: '冰雪' })
  await tapNext(ice.getByRole('button', { name: '去获取' }))
  const store = pageInFront(page, 'pages/common/prop-store')
  await tapNext(store.getByRole('listitem').filter({ hasText: '冰雪' }).getByRole('button', { name: '购买' }))
  await page.getByRole('button', { name: '确认购买' }).click()
  await page.getByRole('button', { name: '前往使用' }).click()
  await page.getByRole('button', { name: '当前角色' }).click()
  await tapNext(page.getByRole('button', { name: '确认绑定' }))
  await page.getByRole('dialog').getByRole('button', { name: '绑定' }).click()
  await store.waitFor()
  await goBack(page)
  await ice.getByText('使用中').waitFor()

  const { id, roleHeadIcon, headBg } = services.world.database.one(
    "select * from userRoles where roleId = (select id from roles where name = '小盐')",
  )
  expect([roleHeadIcon, headBg]).toEqual([expect.stringMatching('/role/'), expect.stringMatching('/background/')])
  const guest = await arrive('13800000005')
  const home = await visitRole(guest, id)
  await home.getByText('今天也在岸上晒太阳。').waitFor()
  await tapNext(home.getByRole('button', { name: '关注', exact: true }))
  await home.getByRole('button', { name: '已关注' }).waitFor()
  await home.getByText('晒盐人').waitFor()
  const colour = '--color-bg-primary'
  const colourOf = (it: Element, name: string) => getComputedStyle(it).getPropertyValue(name)
  await expect.poll(() => home.locator('main, section').first().evaluate(colourOf, colour)).toBe(homeSkins.ice[colour])
  for (const picture of [roleHeadIcon, headBg]) {
    await home
      .locator(`[src^="${picture.split('?')[0]}"]`)
      .first()
      .waitFor()
  }
})
