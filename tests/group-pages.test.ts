import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { goBack, goHome, pageInFront, tapNext, told, useBrowser, visit } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const HOME = 'pages/chat/chat-home'
const SETTINGS = 'pages/chat/chat-c2cgroup-detail'
const MEMBERS = 'pages/chat/chat-groupmember'
const front = (page: Page, name: string) => pageInFront(page, `pages/${name}`)

const openHome = (number: string) => openPhone('', { address: services.address, as: number })

async function openAddMenu(page: Page, choice: RegExp | string) {
  await pageInFront(page, HOME).getByRole('button', { name: '添加' }).click()
  await page.getByText(choice).click()
}

async function found(page: Page, name: string) {
  await openAddMenu(page, /创建群聊/)
  const form = front(page, 'chat/chat-create-group')
  const send = form.getByRole('button', { name: /创建群组/ })
  await form.getByPlaceholder('请填写1-15字的名称').fill(name)
  await form.getByPlaceholder('请输入群介绍,1-120字').fill('有桃子，也有规矩。')
  await send.click()
  await told(page, '请选择群头像')
  const chooser = page.waitForEvent('filechooser')
  await tapNext(form.getByRole('button', { name: '群头像' }))
  await page.getByRole('button', { name: '继续' }).click()
  await (await chooser).setFiles('public/static/common/role_home_head1.png')
  await front(page, 'common/components/u-avatar-cropper/u-avatar-cropper').getByRole('button', { name: '确定' }).click()
  await form.getByText('更换头像').waitFor()
  await tapNext(send)
  return (await form.locator('.number b').innerText()).trim()
}

/** Leaves the search open. */
async function apply(page: Page, groupId: string) {
  await openAddMenu(page, '加好友/群')
  const search = front(page, 'kuolie/kuolie-search')
  await search.getByRole('tab', { name: '找群' }).click()
  await search.getByPlaceholder('输入群名或ID').fill(groupId)
  await search.getByPlaceholder('输入群名或ID').press('Enter')
  await search.locator('.group-row', { hasText: `（${groupId}）` }).click()
  await tapNext(front(page, 'chat/chat-c2cgroup-materials').getByRole('button', { name: '申请加群' }))
  await tapNext(front(page, 'chat/chat-group-join').getByRole('button', { name: '发送申请' }))
  await search.waitFor()
}

async function openSettings(page: Page, name: string) {
  await goHome(page)
  await pageInFront(page, HOME).locator('.chat-line h3', { hasText: name }).click()
  await tapNext(front(page, 'chat/chat-c2cgroup').getByRole('button', { name: '更多' }).first())
  const settings = pageInFront(page, SETTINGS)
  await settings.getByText('群聊信息').waitFor()
  return settings
}

test('a group from its founding to its end, on the phones of three who are in it', async () => {
  const [monkey, poet, hatter] = await Promise.all(['13800000001', '13800000002', '13800000004'].map(openHome))
  const groupId = await found(monkey!, '花果山分舵')
  await goHome(monkey!)
  await apply(poet!, groupId)

  // The founder hears of each request, wherever it is.
  await pageInFront(monkey!, HOME).locator('.chat-line', { hasText: '群通知' }).click()
  const notices = front(monkey!, 'chat/chat-group-notify-list')
  const requests = notices
    .locator('.feed-list')
    .first()
    .locator('.notification-row', { hasText: '申请入群:花果山分舵' })
  await expect.poll(() => requests.count()).toBe(1)
  await apply(hatter!, groupId)
  await expect.poll(() => requests.count()).toBe(2)
  const contacts = await visit(poet!, 'pages/chat/chat-friend-list')
  await contacts.getByText('群聊', { exact: true }).click()
  await contacts.getByText('我的群聊').waitFor()
  await tapNext(requests.first().getByRole('button', { name: '同意' }))
  await requests.getByText('已通过').waitFor()
  await tapNext(requests.last().locator('h3'))
  await tapNext(front(monkey!, 'chat/chat-group-notify-detail').getByRole('button', { name: '同意' }))
  await notices.waitFor()
  await expect.poll(() => requests.getByText('已通过').count()).toBe(2)
  await contacts.getByText('花果山分舵').waitFor()

  const [owned, joined] = await Promise.all([monkey!, poet!, hatter!].map(page => openSettings(page, '花果山分舵')))
  await joined!.getByText(/^3\//).waitFor()
  expect(await joined!.getByText('全体禁言').count()).toBe(0)

  // What the owner changes shows on the other phones at once.
  await tapNext(owned!.getByText('群聊名称'))
  await owned!.getByRole('textbox', { name: '修改群聊名称' }).fill('水帘洞分舵')
  await owned!.getByRole('button', { name: '确定' }).click()
  await joined!.getByRole('button', { name: '群聊名称 水帘洞分舵' }).waitFor()
  await tapNext(owned!.getByText('群公告'))
  const board = front(monkey!, 'chat/chat-c2cgroup-notice')
  await tapNext(board.getByRole('button', { name: '立即创建' }))
  await board.getByPlaceholder('填写公告,1-600字').fill('每人两个桃子')
  await tapNext(board.getByRole('button', { name: '发布' }))
  await board.getByText('每人两个桃子').waitFor()
  await joined!.getByText('每人两个桃子').waitFor()
  await goBack(monkey!)

  await tapNext(owned!.getByText('群成员头衔管理'))
  await tapNext(front(monkey!, 'chat/chat-c2cgroup-titlemanage').getByText('设置等级头衔', { exact: true }))
  await tapNext(front(monkey!, 'chat/chat-c2cgroup-titleset').getByText('Lv.11-Lv.20'))
  const title = front(monkey!, 'chat/chat-c2cgroup-titleinput')
  await title.getByPlaceholder('至多5个字').fill('桃友')
  await tapNext(title.getByText('完成'))
  await front(monkey!, 'chat/chat-c2cgroup-titleset').getByText('桃友').waitFor()
  await joined!.getByText('桃友').waitFor()

  // Whoever becomes an admin, is muted or gets the group sees it.
  const members = async (page: Page) => {
    await tapNext(pageInFront(page, SETTINGS).getByText('群聊成员'))
    return pageInFront(page, MEMBERS)
  }
  await openSettings(monkey!, '水帘洞分舵')
  const [managed, seen] = [await members(monkey!), await members(hatter!)]
  const act = async (name: string, action: string) => {
    await tapNext(managed.getByRole('button', { name: `管理${name}`, exact: true }))
    await managed.getByRole('menuitem', { name: action, exact: true }).click()
  }
  await act('林黛玉', '设为管理员')
  await managed.getByRole('button', { name: '确认' }).click()
  await seen.locator('.member-row', { hasText: '林黛玉' }).getByText('管理').waitFor()
  await joined!.getByText('全体禁言').waitFor()
  await act('林黛玉', '角色移出群聊')
  await told(monkey!, '请先取消管理员身份')
  await act('林黛玉', '禁言')
  await front(monkey!, 'chat/chat-Prohibitionmember').getByText('12小时').click()
  await tapNext(front(monkey!, 'chat/chat-Prohibitionmember').getByRole('button', { name: '确定' }))
  await managed.waitFor()
  await act('林黛玉', '取消禁言')
  await goBack(monkey!)

  await tapNext(owned!.getByText('转让群'))
  const heirs = front(monkey!, 'chat/chat-c2cgroup-transfer')
  await tapNext(heirs.locator('.member-row', { hasText: '林黛玉' }))
  await heirs.getByRole('button', { name: '确认' }).click()
  await joined!.getByText('解散群聊').waitFor()
  await seen.locator('.member-row', { hasText: '林黛玉' }).getByText('群主').waitFor()
  await owned!.getByText('全体禁言').waitFor({ state: 'detached' })

  await tapNext(owned!.getByText('退出群聊'))
  const roles = front(monkey!, 'chat/chat-choose-tuichugrouprole')
  await tapNext(roles.getByRole('button', { name: '退群' }))
  await roles.getByRole('button', { name: '确认' }).click()
  await pageInFront(monkey!, HOME).getByText('你的所有角色已退出该群').waitFor()
  await seen.locator('.member-row', { hasText: '孙悟空' }).waitFor({ state: 'detached' })

  await tapNext(joined!.getByText('解散群聊'))
  await joined!.getByRole('button', { name: '确认' }).click()
  await pageInFront(poet!, HOME).waitFor()
  // The page says so, and no notice besides.
  await seen.getByText('群聊不存在或已被解散').waitFor()
  expect(await hatter!.locator('.van-toast').getByText('群聊不存在或已被解散').count()).toBe(0)
}, 240_000)
