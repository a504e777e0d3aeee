/*
 * Plays deeds such as posting, giving or applying while the network, an answer or the app itself
 * fails, and counts in the service's database how often each has happened and been told. The deeds
 * know the way to their button and the rows that prove them; the faults press that button while
 * something breaks. For each deed, play takes one phone through all faults in every round, and act
 * joins the two: it insists on the same button, or walks there anew when the fault has thrown the
 * user back. A mark ties rows to their round.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { DAY, MINUTE } from '@/base/durations'
import { accountId, recordId } from '../../server/ids'
import { seededRoleId } from '../../server/seed/role-id'
import { pageInFront as front, putAside, signIn, tapNext } from '../browser'
import { useWorld, type Phone } from './kit'

const { service, newPhone, ask } = useWorld()

const ROUNDS = Number(process.env.ROUNDS ?? 20)
/** Only this one of the deeds below, by its name. */
const { DEED } = process.env
/**
 * A relative path, so the tests must be run from the folder that holds public.
 */
const PICTURE = 'public/static/common/role_home_head1.png'
/** In ms. Whoever writes reads it once more before they send it; the last second of writing may be lost. */
const READ_AGAIN = 1500
/** In ms: as long as a user looks whether something has happened after all. */
const LOOK = 8000

/** What tells the deed of one round from all others: a word, a number, and when it was. */
interface Mark {
  word: string
  number: number
  /**
   * In ms, the span in which the deed was done. It finds rows that carry neither word nor number,
   * such as those of the ledger.
   */
  since: number
  until: number
}

type Write = (field: Locator) => Promise<boolean>

interface Deed {
  /**
   * The phone number of the account. It must differ from deed to deed: they are played at the same
   * time, and an account that signs in on another phone is signed out on the first.
   */
  who: string
  /**
   * The pattern by which the faults catch the call that does the deed. If it doesn't match, a lost
   * answer never comes about and the round fails.
   */
  request: string
  /**
   * From the planet home to the button that does it. `write` puts the word into a field; after a kill it looks whether the
   * word is still there, and answers false when it isn't: then it should have been taken.
   */
  reach(page: Page, write: Write, mark: Mark, isAgain: boolean): Promise<Locator | undefined>
  /** Nothing is written, so the user looks for what has come of it. */
  isSeen?: true
  /** Rows of what has happened, and of what others were told. */
  happened(mark: Mark): unknown[]
  /**
   * Left out where nobody is told; count then takes it as told once.
   */
  told?(mark: Mark): unknown[]
}

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
/**
 * Only the hash changes, so the app goes to the page without being loaded anew.
 */
const open = (page: Page, address: string) => page.evaluate(hash => void (location.hash = hash), `#/${address}`)
/**
 * Behind its first character the word has only digits and small letters, so it can't bring in a
 * wildcard of its own.
 */
const like = ({ word }: Mark) => `%${word}%`
const rolesOf = (number: string) => ask<{ id: string }>('select * from userRoles where userId = ?', accountId(number))

async function openGifts(page: Page, friend: string) {
  await tapNext(page.locator('.tab-bar').getByText('消息'))
  await tapNext(front(page, 'pages/chat/chat-home').locator('.chat-line h3', { hasText: friend }).first())
  await tapNext(front(page, 'pages/chat/chat-c2c').getByLabel('礼物').first())
}

/**
 * Answers nothing when the word is gone on the second visit. The user then presses no button, and
 * the count shows whether the comment was really taken.
 */
async function comment(page: Page, write: Write) {
  const composer = page.locator('.reply-edit-modal:visible')
  if (await write(composer.locator('textarea'))) return composer.getByRole('button', { name: '发送' })
}

const replies = (mark: Mark) => ask('select id from replies where content like ?', like(mark))
/**
 * The second parameter is numbered because it serves both columns; the text must bring its own
 * wildcards.
 */
const messages = (from: string, text: string) =>
  ask(
    `select id from chatMessages where sender = ? and (payload like ?2 or customData like ?2)`,
    ...[accountId(from), text],
  )

const deeds: Record<string, Deed> = {
  'a post': {
    who: '13800000005',
    request: '**/v1/post/secure/post',
    async reach(page, write) {
      await tapNext(page.locator('.tab-bar').getByRole('button', { name: '发布' }))
      const composer = front(page, 'pages/star/star-publish')
      if (await write(composer.locator('textarea'))) return composer.getByRole('button', { name: '发布', exact: true })
    },
    happened: mark => ask('select id from posts where content like ?', like(mark)),
  },
  'a comment': {
    who: '13800000004',
    request: '**/v1/reply/secure/reply',
    async reach(page, write) {
      const [post] = ask<{ id: string }>(
        'select id from posts where userRoleId = ? order by createdAt limit 1',
        rolesOf('13800000003')[0]!.id,
      )
      await open(page, `pages/star/star-post-detail?id=${post!.id}`)
      await tapNext(front(page, 'pages/star/star-post-detail').getByText('尊重角色，友善发言'))
      return comment(page, write)
    },
    happened: replies,
  },
  'an answer to a notice': {
    who: '13800000001',
    request: '**/v1/reply/secure/reply',
    async reach(page, write) {
      await open(page, 'pages/star/star-msg-list')
      const notices = front(page, 'pages/star/star-msg-list')
      await tapNext(notices.getByText('评论和@'))
      await tapNext(notices.locator('.notice-row:visible').getByRole('button', { name: '回复', exact: true }).first())
      return comment(page, write)
    },
    happened: replies,
  },
  'a character': {
    who: '13800000006',
    request: '**/v1/roleReqLog/secure/create',
    async reach(page, write, _mark, isAgain) {
      await open(page, 'pages/role/role-create-type-select?type=2')
      await tapNext(page.getByRole('button', { name: '创建角色' }))
      const form = front(page, 'pages/role/role-create-form-step')
      const next = form.getByRole('button', { name: '下一步' })
      // On the second visit a missing name ends the way here: the application should have gone
      // out.
      if (!(await write(form.getByPlaceholder('输入角色名称')))) return
      await tapNext(next)
      await form.getByLabel('年龄').waitFor()
      if (isAgain) return next // which tells what was lost
      await form.getByLabel('年龄').fill('17')
      await form.getByLabel('身高').fill('160')
      for (const field of await form.locator('textarea').all()) await field.fill('从海里来，爱晒太阳。')
      await form.getByRole('radio', { name: '女' }).click()
      await form.getByRole('radio', { name: '云栖镇' }).click()
      // Waiting begins before the tap, since the chooser may open before the tap has returned.
      const choosing = page.waitForEvent('filechooser')
      await tapNext(form.getByRole('button', { name: '角色头像' }))
      await (await choosing).setFiles(PICTURE)
      await page.getByRole('button', { name: '确定' }).click()
      await form.getByRole('button', { name: '角色头像' }).locator('img').waitFor()
      // The pause inside write came before these fields were filled, so they need one of their own
      // to be kept.
      await pause(READ_AGAIN)
      return next
    },
    happened: mark => ask('select id from roleApplications where body like ?', like(mark)),
  },
  'a gift in a chat': {
    who: '13800000002',
    request: '**/v1/gift/secure/**',
    isSeen: true,
    // The number is filled in on each visit and write isn't used: the user doesn't look for a kept
    // text but gives anew, unless the gift has been seen to arrive.
    async reach(page, _write, { number }) {
      await openGifts(page, '孙悟空')
      await tapNext(page.getByText('玫瑰', { exact: true }))
      await tapNext(page.getByRole('button', { name: '数量' }))
      await page.getByPlaceholder('可输入1-99999').fill(String(number))
      await page.getByRole('button', { name: '确定' }).click()
      return page.getByRole('button', { name: '赠送', exact: true })
    },
    happened: ({ number }) => ask('select id from giftLogs where giftCount = ?', number),
    // The signs on both sides keep numbers apart: x101 followed by a quote doesn't match x1010.
    told: ({ number }) => messages('13800000002', `%]x${number}"%`),
  },
  'a red packet': {
    who: '13800000003',
    request: '**/v1/redPacket/secure/sendSingle',
    isSeen: true,
    async reach(page, _write, { word }) {
      await openGifts(page, '孙悟空')
      await tapNext(page.getByRole('tab', { name: '红包' }))
      await tapNext(page.getByRole('button', { name: '普通红包', exact: true }))
      const form = front(page, 'pages/red-packet/send-red-packet')
      await form.getByPlaceholder('0').fill('18')
      await form.getByLabel('祝福语').fill(word)
      return form.getByRole('button', { name: '塞入星钻' })
    },
    happened: ({ word }) => ask('select id from redPackets where bless = ?', word),
    told: mark => messages('13800000003', like(mark)),
  },
  'a purchase in the store': {
    who: '13800000007',
    request: '**/v1/itemShop/secure/exchange',
    isSeen: true,
    async reach(page) {
      await open(page, 'pages/common/prop-store')
      const store = front(page, 'pages/common/prop-store')
      await tapNext(store.getByRole('tab', { name: '装扮商城' }))
      await tapNext(store.locator('.item-cell', { hasText: '桃花流水' }).getByRole('button', { name: '购买' }))
      return page.getByRole('button', { name: '确认购买' })
    },
    // A purchase carries no mark, so any payment of this account within the span counts. No other
    // deed may use the account.
    happened: ({ since, until }) =>
      ask(
        'select id from ledger where userId = ? and amount < 0 and createdAt between ? and ?',
        ...[accountId('13800000007'), since, until],
      ),
  },
  'an offer of a bond': {
    who: '13800000009',
    request: '**/v1/bond/secure/apply',
    isSeen: true,
    async reach(page, write) {
      await open(page, `pages/bonds/bond-witness?id=${seededRoleId('02/lin-daiyu')}`)
      await tapNext(page.getByRole('button', { name: '绑定羁绊' }))
      const form = front(page, 'pages/relationship/relationship-apply')
      await tapNext(form.getByRole('button', { name: '填写宣言' }))
      // The answer isn't used. On the second visit write only looks, so if the words were lost the
      // offer would go out without them, and happened would not find it.
      await write(form.locator('.place:not(.aside)').getByLabel('羁绊宣言'))
      return form.getByRole('button', { name: '发送申请' })
    },
    happened: mark => ask('select id from bondRequests where words like ?', like(mark)),
    /** Cards carry it encoded, which changes the first letter of the word alone. */
    told: ({ word }) => messages('13800000009', `%${word.slice(1)}%`),
  },
  'an application to a master': {
    who: '13800000011',
    request: '**/v1/masterDisciple/apply/secure/apply',
    isSeen: true,
    async reach(page, write) {
      await open(page, `pages/role/role-home?id=${seededRoleId('05/lamp-keeper')}`)
      await tapNext(front(page, 'pages/role/role-home').getByRole('button', { name: '拜TA为师' }))
      const form = front(page, 'pages/apprentice/apprentice-apply')
      await tapNext(form.getByRole('button', { name: '拜师宣言' }))
      await write(page.getByRole('textbox', { name: '拜师宣言' }))
      await tapNext(page.getByRole('button', { name: '确定' }))
      // The declaration is taken over by the button just tapped, so it gets its time to be kept
      // after that.
      await pause(READ_AGAIN)
      return form.getByRole('button', { name: '发送申请' })
    },
    happened: mark => ask('select id from apprenticeApplications where declaration like ?', like(mark)),
    /** Encoded, as that of a bond. */
    told: ({ word }) => messages('13800000011', `%${word.slice(1)}%`),
  },
  'joining a group': {
    who: '13800000008',
    request: '**/v1/grouplog/secure/applicationGroup',
    async reach(page, write) {
      const [{ id, name, pid }] = rolesOf('13800000008') as [{ id: string; name: string; pid: string }]
      // Built as parameters so that a name with any characters survives in the address; a missing
      // name or pid becomes empty text.
      const role = new URLSearchParams({ groupId: '100000002', roleId: id, roleName: name ?? '', pid: pid ?? '' })
      await open(page, `pages/chat/chat-group-join?${role}`)
      const form = front(page, 'pages/chat/chat-group-join')
      if (await write(form.locator('textarea'))) return form.getByRole('button', { name: '发送申请' })
    },
    happened: mark => ask('select id from groupEvents where addWording like ?', like(mark)),
    // These messages don't carry the word, so they are found by receiver and span. Their time is
    // in seconds, the span in ms: 12 is compared as 12000.
    told: ({ since, until }) =>
      ask(
        `select id from chatMessages where receiver = ? and payload like '%申请入群%' and time * 1000 between ? and ?`,
        ...[accountId('13800000003'), since, until],
      ),
  },
}

/** The user taps as long as the button is there: the app takes it away when it has done what it says. */
const insist = (send: Locator) =>
  expect
    .poll(
      async () => {
        if (!(await send.isVisible())) return true
        await send.click({ timeout: 1000 }).catch(() => {}) // something is under way
        return false
      },
      { interval: 1500, timeout: MINUTE },
    )
    .toBe(true)

async function start(phone: Phone) {
  const page = await phone.open()
  await putAside(page)
  return page
}

/** Each answers whether the user begins anew, from the planet home. */
const faults: Record<string, (phone: Phone, send: Locator, deed: Deed) => Promise<boolean>> = {
  async 'a lost answer'({ page }, send, { request }) {
    // The service gets the request and acts on it, but the app sees a failure. Only the first
    // request is treated so, and the next try goes through.
    await page.route(request, async route => (await route.fetch(), route.abort()), { times: 1 })
    const lost = page.waitForEvent('requestfailed', call => call.method() === 'POST')
    await send.click()
    await lost
    await pause(Math.random() * 6000) // some things go on by themselves
    return false
  },
  async 'a dead network'({ page }, send) {
    await page.context().setOffline(true)
    await send.click()
    await pause(Math.random() * 4000)
    await page.context().setOffline(false)
    return false
  },
  async 'a flapping network'({ page }, send) {
    for (let times = 0; times < 6; times++) {
      // Not awaited, so that the network drops while the click or its request may still be under
      // way.
      void send.click({ timeout: 500 }).catch(() => {}) // something is under way
      await pause(Math.random() * 300)
      await page.context().setOffline(true)
      await pause(Math.random() * 600)
      await page.context().setOffline(false)
    }
    return false
  },
  /** Before the request, on its way, on the way of its answer, or right after that. */
  async 'a kill'(phone, send, { request }) {
    // At 0 the kill follows the click at once, and at 1 the request has been caught; neither
    // reaches the service. At 2 the service has acted but its answer is withheld, and at 3 the app
    // has the answer too.
    const moment = Math.floor(Math.random() * 4)
    const hasCome = new Promise<void>(come =>
      phone.page.route(request, async route => {
        if (moment < 2) return come()
        const response = await route.fetch()
        if (moment === 3) await route.fulfill({ response })
        come()
      }),
    )
    const tap = send.click().catch(() => {}) // it may be killed too
    // Should the request never come, the kill happens after 30 s all the same. At 0 nothing is
    // waited for but the click.
    if (moment) await Promise.race([hasCome, pause(30_000)])
    else await tap
    // Moments 1 and 3 leave the app up to 300 ms more; 0 and 2 give a pause of 0.
    await pause(moment % 2 && Math.random() * 300)
    await phone.kill()
    await tap
    await start(phone)
    return true
  },
  /** Another phone takes the account, which comes back later. */
  async 'a sign-out before the answer'({ page }, send, { request, who }) {
    // Resolves to a function that delivers the answer, so the service has already acted while the
    // app is still waiting.
    const held = new Promise<() => Promise<void>>(hold =>
      page.route(
        request,
        async route => {
          const response = await route.fetch()
          hold(() => route.fulfill({ response }))
        },
        { times: 1 },
      ),
    )
    await send.click()
    const answer = await held
    const other = newPhone()
    await signIn(await start(other), who)
    await page.getByPlaceholder('请输入您的手机号').waitFor()
    // Only now, with the sign-in page showing, does the answer to the former user's request
    // arrive.
    await answer()
    await other.close()
    await signIn(page, who)
    return true
  },
  async 'a start that succeeds at the second try'({ page }, send, { request }) {
    const isLost = (path: RegExp) => page.waitForEvent('requestfailed', call => path.test(call.url()))
    // Without a limit of times, so tries that the app makes by itself are lost too, until the
    // route is taken away below.
    await page.route(request, async route => (await route.fetch(), route.abort()))
    await Promise.all([isLost(/secure/), send.click()])
    await page.route(/loginStatus/, route => route.abort(), { times: 1 })
    // Loads the app again, and its first question after the login fails. The deed's own requests
    // are let through only after that.
    await Promise.all([isLost(/loginStatus/), page.goto(service.address)])
    await page.unroute(request)
    return true
  },
}

test(`${ROUNDS} rounds of each fault: what a user does happens once, is told once, and no word is lost`, async () => {
  // Whoever changes the database ends the service before.
  await service.kill()
  ask('update accounts set usableStar = 1000000, usableQib = 1000000 returning id')
  // The triggers change rows as they come in, so that one round doesn't stand in the way of the
  // next though the service keeps running. Here an application is a day old as soon as it is made.
  ask(`create trigger nextDay after insert on roleApplications
    begin update roleApplications set createdAt = createdAt - ${DAY} where id = new.id; end`)
  ask(`create trigger nextAnswer after insert on bondAnswers
    begin update bondRequests set state = 'refused' where id = new.requestId; end`)
  ask(`create trigger nextMaster after insert on apprenticeApplications
    begin update apprenticeApplications set status = 3 where id = new.id; end`)
  // The phones run on one machine; this way their codes don't gather under one address.
  ask(`create trigger elsewhere after insert on smsCodes
    begin update smsCodes set address = new.msgId where msgId = new.msgId; end`)
  // By default each account does its deed 120 times, 20 rounds of six faults, so 1000 of the item
  // last.
  ask(
    'insert into bag (userId, itemId, count, receivedAt) values (?, ?, 1000, 0), (?, ?, 1000, 0) returning itemId',
    ...[accountId('13800000009'), recordId('item neighbours')],
    ...[accountId('13800000011'), recordId('item study')],
  )
  await service.start()

  const held: Record<string, Record<string, number>> = {}
  // Failures are gathered and not thrown, so the other rounds and deeds still run and the table is
  // complete.
  const failures: string[] = []
  // Shared by all deeds, so no two marks have the same number. By default ten deeds with 120
  // rounds each end at 1300, within the 99999 that the gift's field takes.
  let number = 100

  async function play(name: string, deed: Deed) {
    const phone = newPhone()
    await signIn(await start(phone), deed.who)
    const count = (mark: Mark) => [deed.happened(mark).length, deed.told?.(mark).length ?? 1]
    const home = () => front(phone.page, 'pages/star/star-home').waitFor()
    const marks: Mark[] = []

    async function act(fault: string, mark: Mark) {
      const reach = (isAgain: boolean) => {
        const write = async (field: Locator) => {
          await field.waitFor()
          // On the second visit nothing is filled in, as the word must have been kept by the app.
          if (isAgain) return (await field.inputValue()).includes(mark.word)
          await field.fill(mark.word)
          await pause(READ_AGAIN)
          return true
        }
        return deed.reach(phone.page, write, mark, isAgain)
      }
      await home()
      const send = (await reach(false))!
      // The fault has left the user on the page, so the same button is pressed until it goes away.
      if (!(await faults[fault]!(phone, send, deed))) return insist(send)

      await home()
      // Deeds that keep a text skip this look: for them the way back tells whether the word is
      // still there.
      for (const end = Date.now() + LOOK; deed.isSeen && Date.now() < end; await pause(200)) {
        if (deed.happened(mark).length) return
      }
      const again = await reach(true)
      // By now the chat, or the purse, may show that it has gone on by itself.
      if (again && !(deed.isSeen && deed.happened(mark).length)) await insist(again)
    }

    const rounds = (held[name] = Object.fromEntries(Object.keys(faults).map(fault => [fault, 0])))
    for (let round = 1; round <= ROUNDS; round++) {
      for (const fault of Object.keys(faults)) {
        const word = `雨${Math.random().toString(36).slice(2, 9)}`
        const mark = { word, number: ++number, since: Date.now(), until: Number.MAX_SAFE_INTEGER }
        try {
          await act(fault, mark)
          // Passes at the first moment both are 1. A double that comes later is found by the count
          // after all deeds.
          await expect.poll(() => count(mark)).toEqual([1, 1])
          marks.push(mark)
          rounds[fault]!++
        } catch (error) {
          failures.push(`${name}, ${fault}, round ${round}: happened and told ${count(mark)} times. ${error}`)
          console.log(failures.at(-1))
        }
        await pause(1000) // messages know their second
        // Closes the span. The same object lies in marks, so the last count doesn't take a later
        // round's purchase for this one's.
        mark.until = Date.now()
        await phone.page.goto(service.address).catch(() => {}) // the app was just going somewhere by itself
        await phone.page.reload()
      }
    }
    await home()
    // A function and not the counts themselves, so that counting again waits until every deed has
    // been played.
    return () => marks.map(count)
  }

  // DEED must be a key of deeds, letter by letter; without it all are played.
  const played = Object.entries(deeds).filter(([name]) => !DEED || name === DEED)
  const counts = await Promise.all(played.map(([name, deed]) => play(name, deed)))
  console.table(held)
  expect(failures).toEqual([])
  // Nothing has come later.
  for (const again of counts) expect(Math.max(...again().flat())).toBeLessThan(2)
})
