import init from '@sqlite.org/sqlite-wasm'
import { expect, it } from 'vitest'
import { createCore } from './core'
import { currentFile, replaceFile, rescueTables } from './rescue'

const PAGE = 4096

it('takes over what can still be read of the chosen tables', async () => {
  const sqlite = await init()
  const { capi, oo1, wasm } = sqlite
  const source = new oo1.DB(':memory:')
  source.exec(`pragma page_size = ${PAGE}; create table lost (text); create table kept_a (id text primary key, text);
    create table kept_b (text); insert into lost values ('x'); insert into kept_a values ('1', 'one'), ('2', null)`)
  // Large enough for several pages, of which the last is damaged.
  source.exec(`insert into kept_b select hex(randomblob(1500)) from json_each('[1,2,3,4]')`)
  const bytes = capi.sqlite3_js_db_export(source)
  bytes.fill(0xa5, bytes.length - PAGE)

  const steps = rescueTables(() => {
    const damaged = new oo1.DB()
    const place = wasm.allocFromTypedArray(bytes)
    const flags = capi.SQLITE_DESERIALIZE_FREEONCLOSE
    capi.sqlite3_deserialize(damaged, 'main', place, bytes.length, bytes.length, flags)
    return damaged
  }, 'kept')

  const fresh = createCore(sqlite, new oo1.DB(':memory:'))
  fresh.run(steps, true)
  const read = (sql: string) => fresh.run([{ sql }], false)[0]
  expect(read('select name from sqlite_master where sql is not null')).toEqual([{ name: 'kept_a' }, { name: 'kept_b' }])
  expect(read('select * from kept_a')).toEqual([
    { id: '1', text: 'one' },
    { id: '2', text: null },
  ])
  expect(read('select count(*) as n from kept_b')![0]!.n).toBeGreaterThan(0)
  expect(read('select count(*) as n from kept_b')![0]!.n).toBeLessThan(4)
})

it('takes nothing from a file that is no database any more', () => {
  const refuse = () => {
    throw new Error('file is not a database')
  }
  expect(rescueTables(refuse, 'kept')).toEqual([])
})

it('keeps what is rescued wherever the replacement is interrupted', async () => {
  const { oo1 } = await init()
  /** The device: names of files, and where their content lies. */
  const device = new Map<string, string>()
  let stepsLeft = Infinity
  const step = () => {
    if (stepsLeft-- <= 0) throw new Error('The app is killed')
  }
  const files = {
    getFileNames: () => [...device.keys()],
    unlink: (name: string) => (step(), device.delete(name)),
  }
  const open = (name: string) => {
    step()
    if (!device.has(name)) device.set(name, `${name}-${Math.random()}`)
    return new oo1.DB(device.get(name), 'c')
  }
  const first = open(currentFile(files))
  first.exec(`create table kept (text); insert into kept values ('one')`)
  first.close()
  device.set('/main.db-wal', '')

  for (let steps = 0, isReplaced = false; !isReplaced; steps++) {
    stepsLeft = steps
    try {
      replaceFile(files, open, 'kept')
      isReplaced = true
    } catch {
      // The next start goes on from here.
    }
    stepsLeft = Infinity
    const now = open(currentFile(files))
    expect(now.selectValues('select text from kept')).toEqual(['one'])
    now.close()
    expect([...device.keys()].filter(name => name.endsWith('.db'))).toEqual([isReplaced ? '/main-1.db' : '/main.db'])
  }
})
