import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { accountId, recordId } from '../server/ids'
import { addToBag } from '../server/items/bag'
import { seededRoleId } from '../server/seed/role-id'
import { goBack, letPass, pageInFront, tapNext, told, useBrowser, visit } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

const APPLY = 'pages/relationship/relationship-apply'
const HOME = 'pages/role/role-home'

const arrive = (phone: string) => openPhone('', { address: services.address, as: phone })

const give = (phone: string, ...cards: string[]) =>
  cards.forEach(card => addToBag(services.world.database, accountId(phone), recordId(`item ${card}`), 1, '测试'))

/** What was asked with a card, and who stands where on it. */
const asked = (card: string) =>
  services.world.database.all<{ words: string; places: string }>(
    `select words, (select group_concat(userRoleId || ':' || position order by position) from bondAnswers
       where requestId = bondRequests.id) as places
     from bondRequests where itemId = ?`,
    recordId(`item ${card}`),
  )
const seats = (...characters: string[]) =>
  characters.map((character, index) => `${seededRoleId(character)}:${index + 1}`).join()

/** The card in the middle of the ring, where the others can be seen too. */
const cardOf = (page: Locator) => page.locator('.place:not(.aside)')

test('a bond is offered with a card from the bag, from the place and with the words that were chosen', async () => {
  give('13800000001', 'stars-apart', 'travel-mates')
  const [page, other] = await Promise.all([arrive('13800000001'), arrive('13800000002')])
  await tapNext(
    (await visit(page, HOME, `id=${seededRoleId('02/lin-daiyu')}`)).getByRole('button', { name: '绑定羁绊' }),
  )
  const apply = pageInFront(page, APPLY)
  await tapNext(apply.getByRole('button', { name: '星河万里' }))
  await apply.getByRole('heading', { name: '星河万里' }).waitFor()
  await tapNext(cardOf(apply).getByRole('button', { name: '望星人：孙悟空' }))
  await cardOf(apply).getByRole('button', { name: '摘星人：孙悟空' }).waitFor()

  await tapNext(apply.getByRole('button', { name: '填写宣言' }))
  await cardOf(apply).getByLabel('羁绊宣言').fill('摘颗星星，给你当灯。')
  // What was written is there again when the page has been left, and the app closed, in the middle of it.
  await goBack(page)
  await tapNext(pageInFront(page, HOME).getByRole('button', { name: '绑定羁绊' }))
  await letPass(page, 1200)
  await page.reload()
  await tapNext(apply.getByRole('button', { name: '星河万里' }))
  await tapNext(apply.getByRole('button', { name: '填写宣言' }))
  await expect.poll(() => cardOf(apply).getByLabel('羁绊宣言').inputValue()).toBe('摘颗星星，给你当灯。')
  await tapNext(apply.getByRole('button', { name: '查看卡面' }))
  await tapNext(cardOf(apply).getByRole('button', { name: '望星人：孙悟空' }))
  await tapNext(apply.getByRole('button', { name: '发送申请' }))
  await pageInFront(page, HOME).waitFor()
  expect(asked('stars-apart')).toEqual([
    { words: '摘颗星星，给你当灯。', places: seats('02/lin-daiyu', '01/sun-wukong') },
  ])
  await other.locator('.tab-bar').getByText('消息').click()
  await other.getByText('赠羁绊：星河万里').first().waitFor()

  // What was sent has gone.
  await tapNext(pageInFront(page, HOME).getByRole('button', { name: '绑定羁绊' }))
  await tapNext(apply.getByRole('button', { name: '填写宣言' }))
  expect(await cardOf(apply).getByLabel('羁绊宣言').inputValue()).toBe('')
})

test('an offer of which the other one can’t hear is withdrawn, and stays written for another try', async () => {
  give('13800000001', 'rivals')
  const { database } = services.world
  const [own, friend] = ['01/sun-wukong', '02/lin-daiyu'].map(seededRoleId) as [string, string]
  const page = await arrive('13800000001')
  await tapNext((await visit(page, HOME, `id=${friend}`)).getByRole('button', { name: '绑定羁绊' }))
  const apply = pageInFront(page, APPLY)
  await tapNext(apply.getByRole('button', { name: '填写宣言' }))
  await cardOf(apply).getByLabel('羁绊宣言').fill('打不过你，也不服你')
  const send = apply.getByRole('button', { name: '发送申请' })
  await page.route(/bond\/secure\/apply$/, async route => {
    const response = await route.fetch()
    database.insert('blocks', { userRoleId: friend, targetUserRoleId: own, kind: 'shield', createdAt: Date.now() })
    await route.fulfill({ response })
  })
  await tapNext(send)
  await told(page, '网络波动，发送失败，请重新尝试')

  await page.unroute(/bond\/secure\/apply$/)
  database.run("delete from blocks where kind = 'shield' and userRoleId = ?", friend)
  await tapNext(send)
  await told(page, '发送羁绊申请成功')
  expect(asked('rivals').map(({ words }) => words)).toEqual(['打不过你，也不服你', '打不过你，也不服你'])
  expect(
    database.all(
      "select id from toldCards join bondRequests on thing like id || '%' where itemId = ?",
      recordId('item rivals'),
    ),
  ).toHaveLength(1)
})

/** Holds a role until it can be drawn along, and lets it go over another title. */
async function draw(page: Page, from: Locator, to: Locator) {
  const middle = async (place: Locator) => {
    const { x, y, width, height } = (await place.boundingBox())!
    return { x: x + width / 2, y: y + height / 2 }
  }
  await from.click({ trial: true }) // what was open above it has faded
  const [start, end] = [await middle(from), await middle(to)]
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: (typeof start)[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', start)
  await page.locator('.floating').waitFor()
  await touch('touchMove', { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 })
  await touch('touchMove', end)
  await touch('touchEnd')
  await devtools.detach()
}

test('the card of a group goes out when somebody stands under each of its titles', async () => {
  give('13800000001', 'tea-circle')
  const [page, other] = await Promise.all([arrive('13800000001'), arrive('13800000003')])
  await visit(page, HOME, `id=${seededRoleId('02/lin-daiyu')}`)
  await tapNext(pageInFront(page, HOME).getByRole('button', { name: '绑定羁绊' }))
  const apply = pageInFront(page, APPLY)
  await tapNext(apply.getByRole('button', { name: '茶话会' }))
  const place = (name: string) => cardOf(apply).getByRole('button', { name, exact: true })
  const send = apply.getByRole('button', { name: '发送申请' })
  await place('常客：林黛玉').waitFor()
  await tapNext(send)
  await told(page, '请完整选择好友至卡面头衔位置')
  expect(asked('tea-circle')).toEqual([])

  const friend = (name: string) => page.getByRole('dialog').locator('h3').getByText(name, { exact: true })
  await tapNext(place('说书人：空位'))
  await tapNext(friend('林黛玉'))
  await told(page, '该好友已被选择')
  await tapNext(place('说书人：空位'))
  await tapNext(friend('哪吒'))
  await tapNext(place('贪嘴的：空位'))
  await tapNext(friend('唐三藏'))
  await place('贪嘴的：唐三藏').waitFor()
  await draw(page, place('东家：孙悟空'), place('贪嘴的：唐三藏'))
  await place('东家：唐三藏').waitFor()

  await tapNext(send)
  await pageInFront(page, HOME).waitFor()
  const places = seats('03/tang-sanzang', '02/lin-daiyu', '08/nezha', '01/sun-wukong')
  expect(asked('tea-circle')).toEqual([{ words: '', places }])
  await other.getByText('赠羁绊：茶话会').first().waitFor()
})

test('a member arranges the card of a bond, and who looks at the bond sees it so', async () => {
  const [page, guest] = await Promise.all([arrive('13800000001'), arrive('13800000005')])
  const witness = await visit(page, 'pages/bonds/bond-witness', `id=${seededRoleId('01/sun-wukong')}`)
  const bond = witness.locator('.bond-witness-item').filter({ hasText: '同路人' })
  await tapNext(bond.getByRole('button', { name: '设置' }))
  const edit = pageInFront(page, 'pages/bonds/bond-card-edit')
  const save = edit.getByRole('button', { name: '保存' })
  await tapNext(edit.getByRole('button', { name: '带路的：孙悟空' }))
  await tapNext(edit.getByRole('button', { name: '编辑宣言' }))
  const words = edit.getByLabel('羁绊宣言')
  await words.fill('')
  await tapNext(save)
  await told(page, '宣言不能为空!')
  await words.fill('行李归你，路归我。')

  await tapNext(edit.getByRole('button', { name: '返回' }))
  await page.getByText('当前有未保存的修改，离开前是否保存？').waitFor()
  await tapNext(page.getByRole('button', { name: '保存并离开' }))
  await witness.waitFor()
  await expect.poll(() => bond.locator('.bond-role').first().textContent()).toContain('带路的唐三藏')

  const id = recordId('bond travel-mates sun-wukong tang-sanzang')
  expect(services.world.database.one('select declaration from bonds where id = ?', id)).toEqual({
    declaration: '行李归你，路归我。',
  })
  const seen = await visit(guest, 'pages/bonds/bond-detail', `bondRelationId=${id}`)
  await seen.getByRole('tab', { name: '收礼记录' }).waitFor()
  await expect.poll(() => seen.locator('.bond-role').first().textContent()).toContain('带路的唐三藏')
  expect(
    await seen
      .getByText('解除羁绊')
      .or(seen.getByRole('tab', { name: '羁绊值流水' }))
      .count(),
  ).toBe(0)
  const own = await visit(page, 'pages/bonds/bond-detail', `bondRelationId=${id}`)

  // What others give shows on the page that is open.
  await tapNext(own.getByRole('tab', { name: '收礼记录' }))
  const gifts = own.locator('.giver-row').filter({ visible: true })
  const before = await gifts.first().textContent()
  const feeding = await visit(guest, 'pages/bonds/bond-card-promotion', `bondRelationId=${id}`)
  await tapNext(feeding.getByRole('button', { name: /^送 / }))
  await tapNext(guest.getByRole('button', { name: '确定' }))
  await expect.poll(() => gifts.first().textContent()).not.toBe(before)

  await tapNext(own.getByText('解除羁绊'))
  await tapNext(page.getByText('强制解除'))
  await pageInFront(page, 'pages/bonds/bond-release').waitFor()
})

test('the album leads from a card that is still to be had to the shop, on one’s own page alone', async () => {
  const page = await arrive('13800000001')
  const witness = await visit(page, 'pages/bonds/bond-witness', `id=${seededRoleId('01/sun-wukong')}`)
  await tapNext(witness.getByRole('tab', { name: '羁绊图鉴' }))
  await tapNext(witness.getByRole('button', { name: '点头之交' }))
  await pageInFront(page, 'pages/bonds/bond-album-detail')
    .getByText(/解除了 点头之交/)
    .waitFor()
  await goBack(page)
  await tapNext(witness.getByRole('button', { name: '同窗' }))
  await tapNext(page.getByRole('button', { name: '商城购买获取' }))
  await pageInFront(page, 'pages/common/prop-store').waitFor()

  const other = await visit(page, 'pages/bonds/bond-witness', `id=${seededRoleId('02/lin-daiyu')}`)
  await tapNext(other.getByRole('tab', { name: '羁绊图鉴' }))
  await tapNext(other.getByRole('button', { name: '同窗' }))
  expect(await page.getByRole('button', { name: '商城购买获取' }).count()).toBe(0)
})
