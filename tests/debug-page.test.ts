import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { accountId } from '../server/ids'
import { logIn, pageInFront, tapNext, useBrowser } from './browser'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()

/** The developers' page of an account, by the way that leads there, and what its console does. */
async function openTools(phone: string) {
  // What a start signed in does to the store goes on beneath the tests, which write there themselves.
  const page = await openPhone('', { address: services.address })
  await logIn(page, phone)
  await page.locator('.tab-bar').getByText('我', { exact: true }).click()
  const quote = pageInFront(page, 'pages/my/my-home').locator('.signature img')
  // At once: on a busy machine taps may be further apart than the way allows.
  await quote.evaluate((mark: HTMLElement) => {
    for (let taps = 0; taps < 8; taps++) mark.click()
  })
  const tools = pageInFront(page, 'pages/common/debug')
  const tap = (name: string) => tapNext(tools.getByRole('button', { name }))
  const execute = async (statement: string, told: string) => {
    // What the statement before it has answered is gone.
    await expect.poll(() => page.getByText(told).filter({ visible: true }).count()).toBe(0)
    await tools.getByRole('textbox', { name: 'SQL' }).fill(statement)
    await tap('执行查询')
    await page.getByText(told).first().waitFor()
  }
  return { page, tools, tap, execute }
}

const answer = (page: Page, name: string) => tapNext(page.getByRole('button', { name, exact: true }))

test('misfiled messages are found and repaired, once a week', async () => {
  const { page, tools, tap, execute } = await openTools('13800000001')
  const me = accountId('13800000001')
  const dialog = page.locator('.dlg-info:visible')

  await execute(
    `insert into friend${me} (id, userIdA, userRoleIdA, userIdB, userRoleIdB) values ('f', '${me}', 'mine', 'peer', 'theirs')`,
    '返回 0 条',
  )
  await execute(
    `insert into conversation${me} (id, conversationID, conversationType, meUserRoleId, peerUserRoleId, isdel)
      values ('R2R-mine-theirs', 'C2Cpeer', 'C2C', 'mine', 'theirs', 0)`,
    '返回 0 条',
  )
  const misfile = (id: string) =>
    execute(
      `insert into message${me} (id, conversationID, conversationType, msgFrom, msgTo, roleSessionId, fromUserRoleId,
        toUserRoleId, time, sequence, isdel, isRead)
        values ('${id}', 'C2Cpeer', 'C2C', 'peer', '${me}', 'R2R-theirs-theirs', 'theirs', 'theirs', 5, 1, 0, 1)`,
      '返回 0 条',
    )
  const repair = async (told: string) => {
    await tap('扫描异常会话')
    await tools.getByText('目标会话：R2R-mine-theirs').waitFor()
    await tap('执行安全修复')
    await answer(page, '确定')
    await dialog.getByText(told).waitFor()
    await answer(page, '确定')
  }
  await misfile('lost')
  await repair('已修复 0 个会话和 1 条消息，跳过 0 条消息。')
  await tools.getByText('没有扫描到异常 C2C 会话').waitFor()
  await misfile('late')
  await repair('当前账号在本机的七天周期内已经执行过修复。')
  await tools.getByText('可安全修复', { exact: true }).waitFor()
})

test('suspicious conversations are deleted, and old messages written', async () => {
  const { page, tools, tap, execute } = await openTools('13800000003')
  const me = accountId('13800000003')
  await execute(`update conversation${me} set lastReadSequence = null`, '返回 0 条')
  await execute(
    `insert into conversation${me} (id, conversationID, conversationType, lastReadSequence, lastTime)
      select 'messy-' || value, 'C2Cx', 'C2C', '9', 100 - value from json_each('[1, 2, 3, 4, 5, 6, 7]')`,
    '返回 0 条',
  )
  await tap('查询混乱的私聊会话')
  await tools.getByText('找到 7 个会话 (已选 0)').waitFor()
  await tap('全选')
  await tap('删除选中 (7)')
  await answer(page, '确定')
  const told = page.locator('.dlg-info:visible').getByText('已删除 7 个会话')
  await told.waitFor()
  expect((await told.innerText()).split('\n').slice(-6)).toEqual([...[1, 2, 3, 4, 5].map(id => `messy-${id}`), '...'])
  await answer(page, '确定')
  const left = `select count(*) as messy from conversation${me} where id like 'messy-%'`
  await execute(left, '返回 1 条')
  expect(await tools.getByRole('cell').allInnerTexts()).toEqual(['0'])

  await tools.getByPlaceholder('输入群聊ID').fill('club')
  await tools.getByPlaceholder('插入条数，默认5').fill('3')
  await tap('插入测试消息')
  await page.getByText('成功插入 3 条 8 天前的消息').waitFor()
  const days = `cast(round((strftime('%s') - time) / 86400.0) as integer)`
  const minutes = '(max(time) over () - time) / 60'
  await execute(`select sequence, ${days}, ${minutes} from groupmessage${me} where groupid = 'club'`, '返回 3 条')
  const cells = await tools.getByRole('cell').allInnerTexts()
  expect(cells.join(' ')).toBe('100000 8 0 100001 8 1 100002 8 2')
})

test('the console shows what a statement answers, that it answers nothing, and why it fails', async () => {
  const { page, tools, tap, execute } = await openTools('13800000002')
  await tap('查看所有表')
  await tap('执行查询')
  await tools.getByRole('columnheader', { name: '类型' }).waitFor()
  const long = '长'.repeat(51)
  await execute(`select null as a, '${long}' as b, x'07' as c, zeroblob(3e6) as d`, '返回 1 条')
  const cells = await tools.getByRole('cell').allInnerTexts()
  expect(cells.slice(0, 3)).toEqual(['NULL', `${'长'.repeat(50)}...`, '{"0":7}'])
  expect(cells[3]).toMatch(/"49":0}\.\.\.$/)
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await tapNext(tools.getByRole('cell', { name: '长' }))
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe(long)
  const many = 'with recursive n(n) as (select 1 union all select n + 1 from n where n < 500) select n from n'
  await execute(many, '返回 500 条')
  await tools.getByRole('table').evaluate(table => table.scrollTo(0, table.scrollHeight))
  await tools.getByRole('cell', { name: '500', exact: true }).waitFor()
  await execute('select 1 where false', '查询成功，但没有返回数据')
  await execute('select * from nowhere', 'no such table: nowhere')
  await tools.getByText('❌ 错误').waitFor()
})
