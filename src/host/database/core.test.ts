import { beforeEach, expect, it, vi } from 'vitest'
import type { Database } from './connection'
import { openInMemory } from './in-memory'

let db: Database
beforeEach(async () => {
  db = await openInMemory()
  await db.query('create table note (id text primary key, text text, n integer default 0)')
})

const ids = async () => (await db.query<{ id: string }>('select id from note order by id')).map(row => row.id)

it('binds every kind of value and gives rows by column name', async () => {
  await db.query('insert into note values (?, ?, ?)', ['a', "it's; drop", true])
  await db.query('insert into note (id, text, n) values (?, ?, ?)', ['b', undefined, 9_007_199_254_740_991])
  expect(await db.query('select id, text, n as number from note order by id')).toEqual([
    { id: 'a', text: "it's; drop", number: 1 },
    { id: 'b', text: null, number: 9_007_199_254_740_991 },
  ])
  expect(await db.query("select id from note where text = 'it''s; drop' and n = ?", [1])).toEqual([{ id: 'a' }])
})

it('does not carry values over from the last use of a statement', async () => {
  const sql = 'insert into note (id, text) values (?, ?)'
  await db.query(sql, ['a', 'first'])
  await db.query(sql, ['b'])
  expect(await db.query('select text from note where id = ?', ['b'])).toEqual([{ text: null }])
})

it('runs every statement of a text', async () => {
  await db.query("insert into note (id) values ('a'); insert into note (id) values ('b');")
  expect(await ids()).toEqual(['a', 'b'])
})

it('keeps nothing of a batch that fails, and goes on working', async () => {
  const sql = 'insert into note (id) values (?)'
  await expect(db.batch([{ sql, many: [['a'], ['b'], ['a']] }])).rejects.toMatchObject({
    errMsg: 'database.run:fail UNIQUE constraint failed: note.id',
    code: 19,
  })
  await db.batch([{ sql, many: [['a'], ['b']] }])
  expect(await ids()).toEqual(['a', 'b'])
})

it("keeps others' statements out of a transaction", async () => {
  const insert = 'insert into note (id) values (?)'
  const failing = db.transaction(async tx => {
    await tx.query(insert, ['mine'])
    await new Promise(resolve => setTimeout(resolve, 10))
    throw new Error('changed my mind')
  })
  const other = db.query(insert, ['theirs'])
  await expect(failing).rejects.toThrow('changed my mind')
  await other
  expect(await ids()).toEqual(['theirs'])
})

it('loses no update when two transactions read, then write', async () => {
  await db.query("insert into note (id) values ('counter')")
  const increase = () =>
    db.transaction(async tx => {
      const [row] = await tx.query<{ n: number }>('select n from note')
      await Promise.resolve()
      await tx.batch([{ sql: 'update note set n = ?', bind: [row!.n + 1] }])
    })
  await Promise.all(Array.from({ length: 20 }, increase))
  expect(await db.query('select n from note')).toEqual([{ n: 20 }])
})

it('lets a transaction go on after a failed batch inside it', async () => {
  const sql = 'insert into note (id) values (?)'
  await db.transaction(async tx => {
    await tx.query(sql, ['a'])
    await tx.batch([{ sql, many: [['b'], ['a']] }]).catch(() => {})
    await tx.query(sql, ['c'])
  })
  expect(await ids()).toEqual(['a', 'c'])
})

it('refuses a transaction that is used after its end', async () => {
  const leaked = await db.transaction(async tx => tx)
  await expect(leaked.query('select 1')).rejects.toMatchObject({ errMsg: expect.stringContaining('has ended') })
})

it('reads a table again whose columns have changed', async () => {
  await db.query("insert into note (id) values ('a')")
  await db.query('select * from note')
  await db.query('alter table note add column extra text')
  expect(await db.query('select * from note')).toEqual([{ id: 'a', text: null, n: 0, extra: null }])
})

it('finishes what was asked before it closes, and then refuses', async () => {
  const asked = db.query('select 1 as one')
  await db.close()
  expect(await asked).toEqual([{ one: 1 }])
  await expect(db.query('select 1')).rejects.toMatchObject({ errMsg: 'database.run:fail closed' })
})

it('stops a typed statement that does not end, and undoes what one leaves open', async () => {
  let now = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += 6000))
  const endless = 'with recursive n(n) as (select 1 union all select n + 1 from n) select count(*) from n'
  await expect(db.runTyped(endless)).rejects.toMatchObject({ errMsg: expect.stringContaining('stopped after 10') })
  clock.mockRestore()
  const open = "begin; insert into note (id) values ('open')"
  await expect(db.runTyped(open)).rejects.toMatchObject({ errMsg: expect.stringContaining('left open') })
  await expect(db.runTyped(`${open}; select nothing; commit`)).rejects.toBeDefined()
  await db.runTyped("begin; insert into note (id) values ('whole'); commit")
  await db.transaction(tx => tx.query("insert into note (id) values ('later')"))
  expect(await ids()).toEqual(['later', 'whole'])
})
