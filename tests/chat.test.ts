import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { CustomMessageType } from '@/base/enums'
import { accountId } from '../server/ids'
import { matchQuestions } from '../server/matching/match-questions'
import { notifyRoles } from '../server/messages/notices-between-roles'
import { seededRoleId } from '../server/seed/role-id'
import { useFreshServices } from './use-fresh-services'
import { atRest, follow, holdFinger, letPass, logIn, pageInFront, tapNext, told, useBrowser } from './browser'
import { drawPicture, talkInEveryWay, talkOn, type Talk } from './talking'

// A world of its own, in which the two friends have nobody else to talk to.
const { openPhone } = useBrowser()
const services = useFreshServices()

const CHAT = 'pages/chat/chat-c2c'
const HOME = 'pages/chat/chat-home'

async function openChat(phone: string, peer: string) {
  const page = await openPhone('', { address: services.address, as: phone })
  await pageInFront(page, HOME).getByText(peer, { exact: true }).click()
  await pageInFront(page, CHAT).locator('article').first().waitFor()
  return talkOn(page, CHAT)
}

test('two friends talk in every way there is, change what they said, and find it all again', async () => {
  const [monkey, poet] = await Promise.all([openChat('13800000001', '林黛玉'), openChat('13800000002', '孙悟空')])

  await monkey.say('俺老孙来还花锄了！')
  await poet.rows.getByText('俺老孙来还花锄了！').waitFor()
  await poet.say('桃树呢？')
  await monkey.rows.getByText('桃树呢？').waitFor()

  // A swindler alone sees what he says, and does with it whatever can be done with a message.
  await monkey.say('稳赚不赔')
  await monkey.fromMenu('稳赚不赔', '转皮上')
  await expect.poll(() => monkey.last.getByText('本人说').count()).toBe(0)
  await monkey.fromMenu('稳赚不赔', '撤回')
  await monkey.last.getByText('撤回了一条消息').waitFor()

  await talkInEveryWay(monkey, poet)
  await poet.last.locator('.c-chat-bubble').click({ delay: 700 })
  await poet.chat.locator('.message-menu').waitFor()
  await atRest(poet.page)
  const avatar = (await poet.last.locator('.c-avatar-frame').boundingBox())!
  // Only closes the menu. `tap()` may scroll the list first, which closes it too: then the tap leaves the chat.
  await poet.page.touchscreen.tap(avatar.x + 10, avatar.y + 10)
  await poet.fromMenu('俺老孙来还花锄了！', '回复')
  await poet.say('放下吧，别再借了')
  await poet.fromMenu('放下吧，别再借了', '复制')
  await poet.page.context().grantPermissions(['clipboard-read']) // writing is refused, as in many web views
  await expect.poll(() => poet.page.evaluate(() => navigator.clipboard.readText())).toBe('放下吧，别再借了')
  await monkey.last.locator('.quote-message', { hasText: '俺老孙来还花锄了！' }).waitFor()

  await monkey.say('墙是俺踹的')
  await monkey.field.tap()
  await monkey.chat.getByLabel('更多').last().tap() // the panel goes when the menu comes
  await monkey.fromMenu('墙是俺踹的', '撤回')
  await poet.last.getByText('撤回了一条消息').waitFor()
  expect(await poet.rows.getByText('稳赚不赔').count()).toBe(0)
  await tapNext(monkey.last.getByText('重新编辑'))
  await expect.poll(() => monkey.field.inputValue()).toBe('墙是俺踹的')
  await monkey.say('墙是风吹的')
  await poet.rows.getByText('墙是风吹的').waitFor()

  await expect.poll(() => monkey.last.getByText('本人说').count()).toBe(1) // nobody has chosen to speak in character
  await monkey.fromMenu('墙是风吹的', '转皮上')
  await expect.poll(() => poet.last.getByText('本人说').count()).toBe(0)
  await poet.last.getByText('墙是风吹的').waitFor()
  await monkey.last.getByText('墙是风吹的').waitFor()

  await monkey.fromMenu('桃树呢？', '删除')
  await expect.poll(() => monkey.rows.getByText('桃树呢？').count()).toBe(0)

  for (const talk of [monkey, poet]) {
    const before = await talk.read()
    await talk.page.reload()
    await talk.rows.getByText('墙是风吹的').waitFor()
    await expect.poll(talk.read).toEqual(before) // the older rows follow the newest
  }
})

test('what is taken back can be read in no answer to it', async () => {
  const [monkey, poet] = await Promise.all([openChat('13800000001', '林黛玉'), openChat('13800000002', '孙悟空')])
  await monkey.say('花是俺摘的')
  await poet.fromMenu('花是俺摘的', '回复')
  await poet.say('果然是你')
  await monkey.last.locator('.quote-message', { hasText: '花是俺摘的' }).waitFor()

  await monkey.rows.getByText('花是俺摘的').first().click({ delay: 700 }) // the last one is the quote
  await monkey.chat.locator('.message-menu').getByText('撤回').click()
  for (const { last } of [monkey, poet]) await last.locator('.quote-message', { hasText: '原消息已撤回' }).waitFor()
  await poet.page.reload()
  await poet.last.locator('.quote-message', { hasText: '原消息已撤回' }).waitFor()
  expect(await poet.rows.getByText('花是俺摘的').count()).toBe(0)
})

test('a message that rises into a chat shows all of it, after another page lay above', async () => {
  const { page, chat, field, say, hasSent } = await openChat('13800000001', '林黛玉')
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await say('花锄呢？')
  await hasSent('花锄呢？')
  await atRest(page)
  await chat.getByLabel('更多').first().click()
  const settings = pageInFront(page, 'pages/chat/chat-c2c-detail')
  await settings.waitFor()
  await atRest(page)
  await chat.waitFor({ state: 'hidden' })
  // What is left of the last rise goes, as it does sooner or later on any phone.
  await (await page.context().newCDPSession(page)).send('HeapProfiler.collectGarbage')
  await settings.getByLabel('返回').click()
  await field.waitFor()
  await atRest(page)
  await say('找到了')
  await hasSent('找到了')
})

test('without a network a chat opens whole, and what is said then can be sent again, once', async () => {
  const [detective, doctor] = await Promise.all([
    openChat('13800000001', '约翰·华生'),
    openChat('13800000002', '夏洛克·福尔摩斯'),
  ])
  const leave = () => detective.chat.getByLabel('返回').click()
  const enter = async () => {
    await detective.page.waitForTimeout(500) // taps in quick succession count once
    await pageInFront(detective.page, HOME).getByText('约翰·华生', { exact: true }).click()
  }
  await leave()
  await detective.page.evaluate(() => window.standIn!.network('none'))
  await enter()
  await expect.poll(async () => (await detective.read()).length - (await doctor.read()).length).toBe(0)

  await detective.say('华生，灯灭了')
  const failed = detective.last.getByLabel('重新发送')
  await failed.waitFor({ timeout: 8000 }) // sooner than the service would be given up
  await leave()
  await enter()
  await failed.waitFor()
  await detective.page.reload() // the app starts anew, with a network
  await detective.last.getByText('华生，灯灭了').waitFor()
  await failed.click()
  await detective.page.getByRole('button', { name: '确认' }).click()
  await doctor.rows.getByText('华生，灯灭了').waitFor()
  await failed.waitFor({ state: 'detached' })
  await doctor.say('我去拿蜡烛')
  await detective.rows.getByText('我去拿蜡烛').waitFor()
  for (const { rows } of [detective, doctor]) await expect.poll(() => rows.getByText('华生，灯灭了').count()).toBe(1)
})

test('a picture that has not gone out outlives the app', async () => {
  const [detective, doctor] = await Promise.all([
    openChat('13800000001', '约翰·华生'),
    openChat('13800000002', '夏洛克·福尔摩斯'),
  ])
  await detective.page.evaluate(() => window.standIn!.network('none'))
  await detective.field.tap()
  const buffer = Buffer.from(await drawPicture(detective.page), 'base64')
  await detective.pickFile('图片', { name: 'footprint.png', mimeType: 'image/png', buffer })
  const failed = detective.last.getByLabel('重新发送')
  await failed.waitFor()

  await detective.page.reload() // the app starts anew, with a network
  const picture = detective.last.locator('.message-image img')
  await expect.poll(() => picture.evaluate((it: HTMLImageElement) => it.naturalWidth)).toBe(300)
  await failed.click()
  await detective.page.getByRole('button', { name: '确认' }).click()
  await doctor.last.locator('.message-image img').waitFor()
  await failed.waitFor({ state: 'detached' })
})

test('who reads what was said long ago stays there, and is led back to what is new', async () => {
  const [monkey, pig] = await Promise.all([openChat('13800000001', '猪八戒'), openChat('13800000004', '孙悟空')])
  for (let line = 1; line <= 12; line++) await pig.say(`第${line}个馒头`)
  await monkey.rows.getByText('第12个馒头').waitFor()
  const list = monkey.chat.locator('.chat-list')
  await list.evaluate(element => element.scrollBy(0, -900))
  const first = monkey.rows.getByText('第1个馒头')
  await holdFinger(first)
  const menu = monkey.chat.locator('.message-menu')
  await menu.waitFor()
  await letPass(monkey.page, 700) // until then no scrolling closes it
  const place = () => first.evaluate(row => row.getBoundingClientRect().top)
  const before = await place()
  await pig.say('猴哥，吃完了')
  const wayBack = monkey.chat.getByLabel('回到最新消息')
  await wayBack.getByText('1').waitFor()
  expect(Math.abs((await place()) - before)).toBeLessThan(1)
  await letPass(monkey.page, 100)
  expect(await menu.isVisible()).toBe(true)
  await list.evaluate(element => element.scrollBy(0, -20))
  await menu.waitFor({ state: 'detached' })

  // On a wider screen all rows are higher.
  const firstInSight = () =>
    list.evaluate(element => {
      const { top } = element.getBoundingClientRect()
      const rows = [...element.querySelectorAll('article')]
      return rows.find(row => row.getBoundingClientRect().bottom > top)?.textContent
    })
  const read = await firstInSight()
  await monkey.page.setViewportSize({ width: 480, height: 844 })
  await expect.poll(() => list.evaluate(element => element.clientWidth)).toBe(480)
  await expect.poll(firstInSight).toBe(read)

  await tapNext(wayBack) // right after a menu has closed a tap is taken for a second one on it
  await monkey.rows.getByText('猴哥，吃完了').waitFor()
  await wayBack.waitFor({ state: 'detached' })
  await expect.poll(() => list.evaluate(element => element.scrollTop)).toBe(0)

  await list.evaluate(element => element.scrollBy(0, -900))
  await wayBack.waitFor()
  await monkey.chat.getByRole('tab', { name: '皮下' }).click() // which opens at its newest message
  await wayBack.waitFor({ state: 'detached' })
})

test('older messages that come late move nothing on the screen', async () => {
  const [from, to] = [seededRoleId('02/lin-daiyu'), seededRoleId('01/sun-wukong')]
  for (let line = 1; line <= 60; line++) {
    notifyRoles(services.world, { from, to, kind: CustomMessageType.C2C_MESSAGE, text: `第${line}片花瓣` })
  }
  const monkey = await openChat('13800000001', '林黛玉')
  const asksForOlder = new Promise<Route>(hold => void monkey.page.route(/myFriendMsgList/, hold, { times: 1 }))
  const list = monkey.chat.locator('.chat-list')
  const loading = monkey.chat.locator('.chat-view .loading')
  await expect
    .poll(async () => {
      await list.evaluate(element => element.scrollTo(0, -element.scrollHeight))
      return loading.isVisible()
    })
    .toBe(true)
  const older = await asksForOlder
  // The first row is about to lose its time and the speaker's name.
  const place = () => monkey.rows.getByText('第33片花瓣').evaluate(row => row.getBoundingClientRect().top)
  const before = await place()
  await older.continue()
  await monkey.rows.getByText('第25片花瓣').waitFor()
  expect(Math.abs((await place()) - before)).toBeLessThan(1)
})

test('a message longer than many screens hides nothing that was said before it', async () => {
  const [monkey, pig] = await Promise.all([openChat('13800000001', '猪八戒'), openChat('13800000004', '孙悟空')])
  await pig.say('从前有座山')
  await pig.say('山里有座庙。'.repeat(330))
  await monkey.rows.getByText('山里有座庙').waitFor()
  await monkey.say('讲完了？')
  const list = monkey.chat.locator('.chat-list')
  for (const distance of [-1500, -1500, -1500]) {
    await monkey.page.waitForTimeout(200)
    expect(await monkey.rows.getByText('山里有座庙').count()).toBe(1)
    await list.evaluate((element, top) => element.scrollBy({ top }), distance)
  }
  await monkey.rows.getByText('从前有座山').waitFor()
})

test('what characters say and what their players say are read apart', async () => {
  const [monkey, poet] = await Promise.all([openChat('13800000001', '林黛玉'), openChat('13800000002', '孙悟空')])
  await monkey.chat.getByRole('tab', { name: '皮上' }).click()
  await poet.say('今天能早点对戏吗')
  await monkey.chat.getByRole('tab', { name: '皮下' }).getByText('1').waitFor()
  expect(await monkey.rows.getByText('今天能早点对戏吗').count()).toBe(0)

  await monkey.say('（推门）俺老孙来也')
  await poet.last.getByText('（推门）俺老孙来也').waitFor()
  expect(await poet.last.getByText('本人说').count()).toBe(0)
  await monkey.chat.getByRole('tab', { name: '皮下' }).click()
  await monkey.last.getByText('今天能早点对戏吗').waitFor()
  expect(await monkey.rows.getByText('（推门）俺老孙来也').count()).toBe(0)

  // A look at one half leaves nobody speaking in it.
  await monkey.chat.getByRole('tab', { name: '皮上' }).click()
  await monkey.chat.getByText('皮上说').waitFor()
  await monkey.chat.getByRole('tab', { name: '全部' }).click()
  await monkey.chat.getByText('皮下说').waitFor()
})

test('two matched strangers answer a question each, and may become friends', async () => {
  const [monkey, queen] = [seededRoleId('01/sun-wukong'), seededRoleId('12/persephone')]
  const offer = { userRoleId: monkey, offeredRoleId: queen, offeredAt: Date.now(), acceptedAt: Date.now() }
  services.world.database.insert('matchOffers', offer)
  const question = encodeURIComponent(JSON.stringify(matchQuestions[0]))
  const chat = `${CHAT}?sid=R2R-${[monkey, queen].sort().join('-')}&hello=1`

  async function arrive(phone: string) {
    const page = await openPhone('', { address: services.address, as: phone })
    const card = pageInFront(page, CHAT).locator('.chat-message-question')
    return {
      page,
      card,
      open: (link: string) => follow(page, link),
      choose: (option: string) => card.getByText(option).click(),
      send: () => card.getByText('发送', { exact: true }).click(),
    }
  }
  const asker = await arrive('13800000001')
  // What is chosen while the phone still asks for older messages stays chosen.
  const asksForOlder = new Promise<Route>(hold => void asker.page.route(/myFriendMsgList/, hold, { times: 1 }))
  // As the app itself goes on with it: a link from outside brings no question.
  await asker.page.evaluate(
    url => history.pushState({ position: 1, urls: ['pages/chat/chat-home', url] }, '', `#/${url}`),
    `${chat}&question=${question}`,
  )
  void asker.page.reload()
  const older = await asksForOlder
  await asker.choose('A.')
  await older.continue()
  await asker.send()
  await asker.card.getByText('对方选择中').waitFor()
  const asked = await arrive('13800000012')
  await asked.open(chat)
  await asked.choose('B.')
  await asked.send()
  await asker.page.waitForTimeout(2000) // taps that follow each other sooner count as one
  await asker.card.getByText('加为好友').click()
  await asker.card.getByText('等待对方通过').waitFor()

  await asker.page.reload()
  await asker.card.getByText('等待对方通过').waitFor()
  expect(await asker.card.count()).toBe(1)

  // What belongs to friends comes to the chats that are open.
  const friendship = pageInFront(asker.page, CHAT).getByLabel('好友等级')
  expect(await friendship.count()).toBe(0)
  await asked.open('pages/chat/chat-friend-notify-list')
  await tapNext(asked.page.getByText('接受', { exact: true }))
  await friendship.waitFor()
})

test('a red packet is paid once, arrives though the network goes, and is told alike on both sides', async () => {
  const [monkey, poet] = await Promise.all([openChat('13800000001', '林黛玉'), openChat('13800000002', '孙悟空')])
  const balanceOf = (phone: string) =>
    services.world.database.one<{ usableStar: number }>(
      'select usableStar from accounts where id = ?',
      accountId(phone),
    )!.usableStar
  const [before, poetBefore] = [balanceOf('13800000001'), balanceOf('13800000002')]
  const record = (talk: Talk) => pageInFront(talk.page, 'pages/red-packet/red-packet-record')

  await monkey.chat.getByLabel('好友等级').click()
  const friendship = pageInFront(monkey.page, 'pages/chat/chat-friend-relation')
  await friendship.getByText('Lv.60').waitFor()
  await tapNext(friendship.getByText('去送礼'))
  await monkey.page.getByRole('tab', { name: '红包' }).click()
  await monkey.page.getByRole('button', { name: '普通红包' }).click()
  const form = pageInFront(monkey.page, 'pages/red-packet/send-red-packet')
  const send = form.getByRole('button', { name: '塞入星钻' })
  await tapNext(send)
  await told(monkey.page, '金额不能为空或者为零')
  await form.getByPlaceholder('0').fill('18')
  await form.getByLabel('祝福语').fill('赔你的花锄')
  // It is paid for, and then the network goes: the chat has the message, to be sent again.
  await monkey.page.route(/redPacket\/secure\/sendSingle/, async route => {
    const response = await route.fetch()
    await monkey.page.evaluate(() => window.standIn!.network('none'))
    await route.fulfill({ response })
  })
  await tapNext(send)
  const failed = monkey.last.getByLabel('重新发送')
  await failed.waitFor()
  await monkey.page.evaluate(() => window.standIn!.network('wifi'))
  await tapNext(failed)
  await monkey.page.getByRole('button', { name: '确认' }).click()

  await monkey.last.getByText('等待领取').waitFor()
  // Some seconds after a packet is opened the app would ask for a rating, unless it has lately.
  const asked = { userId: accountId('13800000002'), triggerType: 0, shownAt: Date.now() }
  services.world.database.insert('ratingPrompts', asked)
  await tapNext(monkey.last.getByText('赔你的花锄'))
  await monkey.page.getByText('等待对方领取').waitFor()
  await tapNext(poet.last.getByText('赔你的花锄'))
  await poet.page.getByRole('button', { name: '开', exact: true }).click()
  const detail = pageInFront(poet.page, 'pages/red-packet/send-red-packet-detail')
  await detail.getByText('已领取1/1个，共18星钻').waitFor()
  await tapNext(detail.getByText('收到的星钻已存入钱包'))
  const purse = pageInFront(poet.page, 'pages/my/my-wallet').locator('dd').first()
  await expect.poll(() => purse.innerText()).toBe(String(poetBefore + 18))
  expect([balanceOf('13800000001'), balanceOf('13800000002')]).toEqual([before - 18, poetBefore + 18])

  await monkey.rows.getByText('已领取完').waitFor()
  await monkey.last.getByText('领取了你的红包').waitFor()
  await monkey.page.getByText('红包已被领取完').waitFor() // it has stayed open
  await tapNext(monkey.page.getByText('查看领取详情'))
  await tapNext(monkey.page.getByText('红包记录'))
  await tapNext(record(monkey).getByText('我发出的'))
  await record(monkey).getByText('已领完').waitFor()
})

async function fillPacket({ page, chat }: Talk, words: string) {
  await tapNext(chat.locator('[aria-label="礼物"]:visible').first())
  await tapNext(page.getByRole('tab', { name: '红包' }))
  await tapNext(page.getByRole('button', { name: '普通红包', exact: true }))
  const form = pageInFront(page, 'pages/red-packet/send-red-packet')
  await form.getByPlaceholder('0').fill('18')
  await form.getByLabel('祝福语').fill(words)
  return form.getByRole('button', { name: '塞入星钻' })
}

test('whoever is signed out, or starts on a weak network, finds what was written, and the friend what was paid for', async () => {
  const [monkey, poet] = await Promise.all([openChat('13800000001', '林黛玉'), openChat('13800000002', '孙悟空')])
  const { page } = monkey
  const packets = (words: string) => poet.rows.getByText(words)
  const HALF = '等我把这句话'

  // Another phone takes the account between the request and its answer.
  await monkey.field.fill(HALF)
  const send = await fillPacket(monkey, '先给后说')
  const held = new Promise<() => Promise<void>>(paid =>
    page.route(
      /redPacket\/secure\/sendSingle/,
      async route => {
        const response = await route.fetch()
        paid(() => route.fulfill({ response }))
      },
      { times: 1 },
    ),
  )
  await tapNext(send)
  const answer = await held
  const thief = await openPhone('', { address: services.address })
  await Promise.all([told(page, '多设备登录被移出。'), logIn(thief, '13800000001')])
  await page.getByPlaceholder('请输入您的手机号').waitFor()
  await answer()
  await logIn(page, '13800000001')
  await packets('先给后说').waitFor()
  await pageInFront(page, HOME).getByText('林黛玉', { exact: true }).click()
  await expect.poll(() => monkey.field.inputValue()).toBe(HALF)

  // No answer comes before the app ends, and its next start succeeds at the second try.
  const next = await fillPacket(monkey, '慢慢来')
  let isAway = true
  await page.route(/redPacket\/secure\/sendSingle/, async route => {
    const response = await route.fetch()
    await (isAway ? route.abort() : route.fulfill({ response }))
  })
  await page.route(/loginStatus/, route => ((isAway = false), route.abort()), { times: 1 })
  const lost = page.waitForEvent('requestfailed', request => request.url().includes('sendSingle'))
  await Promise.all([lost, tapNext(next)])
  await page.reload()
  await packets('慢慢来').waitFor()
  expect([await packets('先给后说').count(), await packets('慢慢来').count()]).toEqual([1, 1])
})
