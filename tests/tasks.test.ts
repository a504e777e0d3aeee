/*
 * Walks through the daily and the newcomer tasks in a real browser, and checks that a task leads
 * to its page, can be claimed once done, and starts anew or ends when days pass. The services run
 * in the test's own process, so a test can write to their database or call count instead of
 * playing every step, and the page learns of it when it next asks. Time exists twice, as the Date
 * of the test process and as the clock of the page, and wait moves both. The long walks are one
 * chain each: later steps build on the pages, rewards and dates that earlier ones left.
 */
import type { Locator, Page, Route } from 'playwright-core'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { experienceFor } from '../server/roles/levels'
import { takeOn } from '../server/roles/taking-on'
import { seededRoleId } from '../server/seed'
import { merits, type Merit } from '../server/tasks/merits'
import { count } from '../server/tasks/progress'
import { goBack, pageInFront, signIn, skipOpening, tapNext, useBrowser } from './browser'
import { startFreshServices } from './fresh-services'
import { endGift, talkOn } from './talking'
import { useFreshServices } from './use-fresh-services'
import { DAY } from '../src/base/durations'

const { openPhone } = useBrowser()
const services = useFreshServices()

/** For a walk through a dozen pages on a busy machine. */
const PATIENCE = 300_000
// Date alone is faked. Timers stay real, so the network, the polling and the timeouts of the test
// go on while the date stands still or jumps.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

/** Later for the phone and for the services. */
async function wait(page: Page, time: number) {
  // The services go first: the fast forward fires timers in the page, and whatever those ask for
  // must already be answered with the new day.
  vi.setSystemTime(Date.now() + time)
  await page.clock.fastForward(time)
}

const TASKS = 'pages/my/my-task-list'
const PLANET = 'pages/star/star-home'

const openMine = (page: Page) => tapNext(page.locator('.tab-bar').getByText('我', { exact: true }))

test(
  'a day of tasks: each is done where it leads, pays, and opens boxes; the next day begins anew',
  async () => {
    // The fast forward in wait needs a clock that was installed in the page beforehand.
    const prepare = (page: Page) => page.clock.install()
    const newcomer = true // or gifts are put aside
    const page = await openPhone(PLANET, { address: services.address, as: '13800000001', prepare, newcomer })
    const me = seededRoleId('01/sun-wukong')
    const { database } = services.world
    // The walk later looks for a button 关注 and expects it to turn into 已关注, so no seeded follow
    // may stand in the way. The emptied labels below bring up the question about labels before the
    // match.
    database.run('delete from follows')
    database.run("update roleCards set labelIds = '[]' where userRoleId = ?", me)

    // Locators are looked up anew at each use, so they can be made before their pages are open.
    const list = pageInFront(page, TASKS)
    const mine = pageInFront(page, 'pages/my/my-home')
    const task = (title: string) => list.locator('.task-row', { hasText: title })
    // Does nothing where the list is already there, so claim and work can start from the list as
    // well as from a page with the tab bar.
    async function openTasks() {
      if (await list.count()) return
      await openMine(page)
      await tapNext(mine.getByRole('button', { name: '每日任务' }))
    }
    // Closes the dialog of the reward too, or it would lie over whatever is tapped next.
    async function claim(title: string) {
      await openTasks()
      await tapNext(task(title).getByRole('button', { name: '待领取' }))
      await page.getByRole('button', { name: '我知道了' }).click()
    }
    /** Does a task where it leads, and comes back to its reward. */
    async function work(title: string, route: string, act: (there: Locator) => Promise<unknown> = async () => {}) {
      await openTasks()
      await tapNext(task(title).getByRole('button', { name: '去完成' }))
      const there = pageInFront(page, route)
      await there.waitFor()
      await act(there)
      // Tasks open different numbers of pages, so it goes back until either the list or a tab bar
      // shows. In the second case the list may be gone, and claim opens it again through
      // openTasks.
      while (!(await list.count()) && !(await page.locator('.tab-bar:visible').count())) await goBack(page)
      await claim(title)
      await task(title).getByRole('button', { name: '已领取' }).waitFor()
    }

    await openTasks()
    await tapNext(list.getByRole('button', { name: '一键签到' }))
    await page.getByText('一键签到成功!').waitFor()
    await page.getByRole('button', { name: '我知道了' }).click()
    await list.getByRole('button', { name: '已签到' }).waitFor()

    // Level 20 brings a card, and is told once the reward has been seen.
    database.run('update userRoles set experience = ? where id = ?', experienceFor(20) - 5, me)
    // The experience was changed in the database alone, 5 points short of level 20, so the page
    // has to load it anew. The next reward then carries the role over the edge.
    await page.reload()
    await list.waitFor()
    // No act is given: opening the page is all this task asks for.
    await work('看看最近的活动', 'pages/chat/chat-activity-notify-list')
    const celebration = page.getByRole('dialog', { name: '升级成功' }).or(page.locator('.celebration'))
    await celebration.getByText('最佳拍档').waitFor()
    await tapNext(celebration)
    await list.getByText('20', { exact: true }).first().waitFor()

    // While the answer about a reward is lost, other tasks can be done.
    await page.context().route('**/v1/task/secure/receiveAward', route => route.abort(), { times: 3 })
    const ranking = task('看看排行榜')
    await tapNext(ranking.getByRole('button', { name: '去完成' }))
    await pageInFront(page, 'pages/kuolie/kuolie-rankingList').waitFor()
    await goBack(page)
    // This claim runs into the aborted route. Nobody taps the button a second time, so the dialog
    // awaited below has to come from a request that the page repeats by itself.
    await tapNext(ranking.getByRole('button', { name: '待领取' }))
    await tapNext(task('和其他角色说5句话').getByRole('button', { name: '去完成' }))
    await pageInFront(page, 'pages/chat/chat-friend-list').waitFor()
    await goBack(page)
    await page.getByRole('button', { name: '我知道了' }).click()
    await ranking.getByRole('button', { name: '已领取' }).waitFor()

    // The index rises with each tap, so three different posts are liked even if a liked button
    // should drop out of the locator: nothing before the index is tapped again.
    await work('给3条动态点赞', PLANET, async there => {
      const likes = there.locator('article:visible').getByRole('button', { name: '点赞' })
      for (const index of [0, 1, 2]) await tapNext(likes.nth(index))
    })
    const detail = pageInFront(page, 'pages/star/star-post-detail')
    await work('给喜欢的动态写1条评论', PLANET, async there => {
      await tapNext(there.locator('article:visible').first().getByRole('button', { name: '评论' }))
      const composer = page.locator('.reply-edit-modal:visible')
      await composer.locator('textarea').fill('俺老孙来也')
      await composer.getByRole('button', { name: '发送' }).click()
      // Waiting for the row keeps work from going back before the comment has arrived.
      await detail.locator('.comment-row', { hasText: '俺老孙来也' }).waitFor()
    })
    // Three different posts, each left only once its comments heading is up. The planet must be in
    // front again before the next tap.
    await work('去星球看3条动态', PLANET, async there => {
      for (const index of [0, 1, 2]) {
        await tapNext(there.locator('article:visible .content').nth(index))
        await detail.getByRole('heading', { name: '评论' }).waitFor()
        await goBack(page)
        await there.waitFor()
      }
    })
    // Publishing leads to the planet by itself. The tab bar is visible there, so work has no page
    // to go back from.
    await work('发布1条动态', 'pages/star/star-publish', async there => {
      await there.locator('textarea').fill('今日巡山，无事。')
      await there.getByRole('button', { name: '发布', exact: true }).click()
      await pageInFront(page, PLANET).getByText('今日巡山，无事。').first().waitFor()
    })
    await work('和其他角色说5句话', 'pages/chat/chat-friend-list', async there => {
      await tapNext(there.getByText('唐三藏').first())
      const { say, hasSent } = talkOn(page, 'pages/chat/chat-c2c')
      // Each word is confirmed as sent before the next is typed, so all five are out when the chat
      // is left.
      for (const word of ['师父', '前面', '有座', '白色的', '寺庙']) {
        await say(word)
        await hasSent(word)
      }
    })
    await work('在聊天中送出1份礼物', 'pages/chat/chat-home', async there => {
      await tapNext(there.getByText('唐三藏').first())
      const chat = pageInFront(page, 'pages/chat/chat-c2c')
      await tapNext(chat.getByRole('button', { name: '礼物' }).first())
      await page.getByText('玫瑰').first().click()
      await page.getByRole('button', { name: '赠送' }).click()
      await endGift(page)
    })
    // Three pages deep: search, results, role. The exact name matters, since 关注 is also part of
    // 已关注, the state that is awaited afterwards.
    await work('关注1个角色', 'pages/kuolie/kuolie-search', async there => {
      await there.getByPlaceholder('输入角色姓名/角色ID').fill('林黛玉')
      await there.getByText('搜索好友').click()
      await tapNext(pageInFront(page, 'pages/kuolie/kuolie-search-user-list').locator('.role-row').first())
      await tapNext(pageInFront(page, 'pages/role/role-home').getByRole('button', { name: '关注', exact: true }))
      await pageInFront(page, 'pages/role/role-home').getByRole('button', { name: '已关注' }).waitFor()
    })

    // Only labels on the card lead to a match: they come first.
    await tapNext(task('完成1次匹配').getByRole('button', { name: '去完成' }))
    // Work would not do here, as it waits for the target page right after the tap, while a dialog
    // and the label editor come first. Once the labels are confirmed, the match follows without
    // another tap on the task.
    await page.getByText('您还没有配置标签').waitFor()
    await page.getByRole('button', { name: '前往' }).click()
    const labels = pageInFront(page, 'pages/my/my-card-edit-tags')
    await labels.locator('.card-labels button').first().click()
    await tapNext(labels.getByText('确认'))
    await pageInFront(page, 'pages/role/role-card').getByText('换一换').waitFor()
    await goBack(page)
    await claim('完成1次匹配')

    // What others do counts too: a like that comes meanwhile is there on the next look.
    count(services.world, me, 'liked')
    await goBack(page)
    // The pattern wants 有新内容 in the name of the entry, so this tap also proves that the waiting
    // reward is announced outside the list.
    await tapNext(mine.getByRole('button', { name: /有新内容.*每日任务/ }))
    await claim('我的动态收到1个赞')
    const boxes = list.locator('.activity > ol button')
    // One box at a time, because the dialog of each has to be closed before the next can be
    // tapped.
    for (const index of [0, 1, 2, 3, 4]) {
      await tapNext(boxes.nth(index))
      await page.getByRole('button', { name: '开心收下' }).click()
    }
    // The class changes only after the answer, hence the poll. An exact match on all five also
    // fails if one box is missing.
    await expect.poll(() => boxes.evaluateAll(all => all.map(box => box.className))).toEqual(Array(5).fill('claimed'))

    // The page stays open over midnight.
    await wait(page, DAY)
    // A full day ahead is the next date at whatever hour the test runs. Nothing is reloaded or
    // tapped, so the page has to notice the change itself.
    await list.getByRole('button', { name: '一键签到' }).waitFor()
    await list.getByText('当前: 0').waitFor()
    // The eleven tasks claimed above are all open again: ten that were done on other pages and the
    // one for a like received. Signing in has a button of its own and is not among them.
    await expect.poll(() => list.getByRole('button', { name: '去完成' }).count()).toBe(11)
  },
  PATIENCE,
)

test('a reward whose answer was lost shows once the network is back, though the page knows by then that it is claimed', async () => {
  const page = await openPhone('', { address: services.address })
  await signIn(page, '13800000002')
  count(services.world, seededRoleId('02/lin-daiyu'), 'liked')
  await openMine(page)
  await tapNext(page.getByRole('button', { name: /每日任务/ }))
  // Takes no title, so the test relies on a single reward waiting: the one for the like counted
  // above.
  const claim = pageInFront(page, TASKS).getByRole('button', { name: '待领取' })
  const lost = new Promise<void>(lose =>
    page.route(
      /task\/secure\/receiveAward/,
      async route => {
        // The request does reach the services, which handle the claim, and only the answer is kept
        // from the page. Going offline before the abort holds back any repetition until the test
        // allows it.
        await route.fetch()
        await page.context().setOffline(true)
        await route.abort()
        lose()
      },
      { times: 1 },
    ),
  )
  await tapNext(claim)
  await lost
  await page.context().setOffline(false)
  // The button goes and the dialog still comes, so the reward is shown although nothing is left to
  // claim.
  await claim.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: '我知道了' }).click()
})

test('a task that is left while it asks for a match leads nowhere, and spends none', async () => {
  const page = await openPhone(PLANET, { address: services.address, as: '13800000002' })
  await openMine(page)
  await tapNext(page.getByRole('button', { name: '每日任务' }))
  // Resolves with the route itself, which keeps the request hanging until the test continues it.
  // That leaves time to go back while the question is open.
  const asked = new Promise<Route>(hold => void page.route(/queryRandomNum/, hold, { times: 1 }))
  const task = pageInFront(page, TASKS).locator('.task-row', { hasText: '完成1次匹配' })
  await tapNext(task.getByRole('button', { name: '去完成' }))
  const question = await asked
  await goBack(page)
  // Listening starts before the request is let go, or a quick answer could be missed.
  const answer = page.waitForResponse(/queryRandomNum/)
  await question.continue()
  await (await answer).finished()
  // Pages open one after another: the match would have come before this one.
  await tapNext(page.getByRole('button', { name: '每日任务' }))
  await pageInFront(page, TASKS).waitFor()
  // Looks through all pages in the document and not just the one in front, so a match opened
  // underneath would be found too.
  expect(await page.locator('[data-route="pages/kuolie/kuolie-match"]').count()).toBe(0)
})

/** A new account that plays its first role, on the page of its first days. */
async function arrive(address: string, phone: string, name: string) {
  const page = await openPhone('', { address, prepare: page => page.clock.install() })
  await signIn(page, phone)
  await skipOpening(page)
  const chooser = pageInFront(page, 'pages/role/role-choose-horizontal-division')
  await chooser.getByRole('search').first().click()
  await chooser.locator('.role-search').getByRole('searchbox').fill('雷震子')
  await chooser.locator('.role-search').getByRole('button', { name: '选择' }).first().click()
  await pageInFront(page, PLANET).waitFor()
  await openMine(page)
  // The region bears the title of the newcomer tasks, which differs between the seven and the
  // three days.
  const entry = page.getByRole('region', { name })
  await tapNext(entry.getByRole('button', { name: '前往' }))

  const list = pageInFront(page, 'pages/my/my-newbie-task')
  await list.waitFor()
  // Playwright finds a handler by an equal locator, so this one must be built just like the one it
  // was added with. Left in place, the handler could close the reward dialogs that claim has to
  // close.
  const thanks = page.getByRole('button', { name: '开心收下', exact: true })
  await page.removeLocatorHandler(thanks) // the parcel of new accounts has been taken
  const task = (title: string) => list.locator('.task-row', { hasText: title })
  return {
    page,
    list,
    entry,
    task,
    thanks,
    async claim(title: string) {
      await tapNext(task(title).getByRole('button', { name: '待领取' }))
      await thanks.click()
      await task(title).getByRole('button', { name: '已完成' }).waitFor()
    },
    // Expects the list in front and leaves it there. The clock moves while the list is closed, so
    // the way back in goes through the entry.
    async comeAgainTomorrow() {
      await goBack(page)
      await wait(page, DAY)
      await tapNext(entry.getByRole('button', { name: '前往' }))
    },
  }
}

test(
  'seven days of first tasks open one by one, and pay once more when all is done',
  async () => {
    const { page, list, entry, task, thanks, claim, comeAgainTomorrow } = await arrive(
      services.address,
      '13900000301',
      '七天进阶之路',
    )
    await claim('登录云栖屿')
    await tapNext(task('了解角色等级').getByRole('button', { name: '去完成' }))
    await pageInFront(page, 'pages/my/my-grade-list').getByText('经验值:0/30').waitFor()
    await goBack(page)
    await claim('了解角色等级')
    // On the first day the second tab only answers with a notice.
    await tapNext(list.getByRole('tab', { name: '第2天' }))
    await page.getByText('第2天开启任务噢').waitFor()

    // Whatever the other pages tell of, as often as any task asks for it.
    const { database } = services.world
    const { id, userId, roleId } = database.one<{ id: string; userId: string; roleId: string }>(
      `select userRoles.* from userRoles join identities on identities.userId = userRoles.userId where identity = ?`,
      '13900000301',
    )!
    for (const merit of Object.keys(merits) as Merit[])
      for (let time = 0; time < 10; time++) count(services.world, id, merit)
    // Ten of each merit are not enough for talking, so that one is raised to 50 directly.
    database.run("update merits set number = 50 where userRoleId = ? and merit = 'talk'", id)
    for (const type of ['302', '403']) database.insert('doneTasks', { userId, taskType: type, doneAt: Date.now() })
    const account = database.one('select * from accounts where id = ?', userId)
    const { id: other } = database.one<{ id: string }>(
      'select id from roles where id <> ? and type = 1 limit 1',
      roleId,
    )!
    // Gives the account a second role, different from its first.
    takeOn(database, account, other, { libraryId: '', formerId: '' })
    database.run('update userRoles set experience = ? where id = ?', experienceFor(10), id)

    // The index starts at 0 on the second day, hence day + 2: 看看排行榜 belongs to 第2天, and the sixth
    // title, with index 5, to 第7天.
    for (const [day, title] of [
      '看看排行榜',
      '生成1张对戏图',
      '给喜欢的动态送礼',
      '创建1个合集',
      '获得1枚徽章',
      '培养1个10级角色',
    ].entries()) {
      await comeAgainTomorrow()
      // Nobody taps a tab here: the list has to open on the present day by itself.
      await list.getByRole('tab', { name: `第${day + 2}天`, selected: true }).waitFor()
      await claim(title)
    }
    // The anchor keeps 待领取 and 已领取 from matching.
    await tapNext(list.getByRole('button', { name: /^领取/ }))
    await thanks.click()
    await list.getByRole('button', { name: /^已领取/ }).waitFor()
    await goBack(page)
    await wait(page, DAY)
    await entry.waitFor({ state: 'detached' })
    await page.getByRole('button', { name: '每日任务' }).waitFor()
  },
  PATIENCE,
)

test(
  'where the operators want three days, they open one by one too',
  async () => {
    // Needs services of its own, as the number of days is given at their start. The finally below
    // closes them even when a wait fails.
    const short = await startFreshServices({ newcomerDays: 3 })
    try {
      const { page, list, claim, comeAgainTomorrow } = await arrive(short.address, '13900000302', '三天新手任务')
      await claim('收下新人礼包')
      await tapNext(list.getByRole('button', { name: 'Day 2' }))
      await page.getByText('Day 2的任务暂未开启').waitFor()
      await comeAgainTomorrow()
      await list.getByText('给5条动态点赞').waitFor()
      // The page stays open over the next two ends of a day.
      await wait(page, DAY)
      // The page was never left since the second day, so staying open over midnight has to count
      // as the third login.
      await list.getByText('累计登录3天').waitFor()
      await claim('累计登录3天')
      await wait(page, DAY)
      await list.getByText('新手任务已经结束啦').waitFor()
    } finally {
      await short.close()
    }
  },
  PATIENCE,
)
