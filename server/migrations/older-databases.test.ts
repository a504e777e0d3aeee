/*
 * Each test makes a new, fully migrated database, puts back by hand the state that one migration
 * is meant to change, and strikes that migration from the list of those done. Opening the file
 * again then runs it on this state, and the test reads what has become of the data.
 */
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { Database } from '../database'
import { collectionId } from '../seed/collections'
import { createTestWorld } from '../test-device'

/** A database in which a migration finds what `prepare` has made of a new one. */
function migrated(migration: string, prepare: (database: Database) => void) {
  const dataFile = join(mkdtempSync(join(tmpdir(), 'migrations-')), 'data.db')
  const { world, close } = createTestWorld({ dataFile })
  prepare(world.database)
  // Exactly one row must go: with a misspelt name the migration would still count as done, and the
  // test would look at data that it never touched.
  expect(world.database.run('delete from migrations where name like ?', `%/${migration}.sql`)).toBe(1)
  close()
  return new Database(dataFile)
}

it('brings back a work that has the name of its kind, but none that nobody has named', () => {
  const database = migrated('125-named-works', database => {
    database.run("update categories set level = 4 where level = 3 and name = '民间传说'")
    const unnamed = "select id from categories where level = 3 and name = '西游记'"
    // Has to come before the level is changed, since the subquery finds the work by its level 3.
    database.run(`update roles set createrUserId = 'somebody' where categoryId = (${unnamed})`)
    database.run(`update categories set level = 4 where id = (${unnamed})`)
  })
  const works = `select name, level from categories where name in ('民间传说', '西游记') and level > 2 order by level`
  expect(database.all(works)).toEqual([
    { name: '民间传说', level: 3 },
    { name: '西游记', level: 4 },
  ])
  database.close()
})

it('keeps all merits under their new name', () => {
  const merits = 'select * from merits order by userRoleId, merit, day'
  let before: unknown[] = []
  const database = migrated('128-merits', database => {
    before = database.all(merits)
    for (const [now, then] of [
      ['merits', 'deeds'],
      ['meritSubjects', 'deedSubjects'],
    ]) {
      // The column goes first, while the table still bears the name that this statement uses.
      database.run(`alter table ${now} rename column merit to deed`)
      database.run(`alter table ${now} rename to ${then}`)
    }
  })
  // Without any merits the comparison after it would hold for nothing.
  expect(before).not.toEqual([])
  expect(database.all(merits)).toEqual(before)
  database.close()
})

const BEGUN = 1_700_000_000_000
const HOUR = 3_600_000
/**
 * One, two and three hours after BEGUN.
 */
const [third, fourth, fifth] = [1, 2, 3].map(hours => BEGUN + hours * HOUR) as [number, number, number]

// Each post by its place and by when it was written, in the order in which it was; 1 and 2 were picked.
it.each<[string, [place: number, writtenAt: number][], string]>([
  [
    'begun with two posts',
    [
      [BEGUN, 0],
      [BEGUN - 1, 1],
      [third, third],
      [fourth, fourth],
    ],
    '1234',
  ],
  [
    'that has grown since',
    [
      [BEGUN, 0],
      [BEGUN - 1, 1],
      [third, third],
      [BEGUN - 2, fifth],
    ],
    '1234',
  ],
  [
    'put in order by hand',
    [
      [third, 0],
      [BEGUN - 1, 1],
      [BEGUN, third],
      [fourth, fourth],
    ],
    '4132',
  ],
  [
    'turned round before',
    [
      [fourth, BEGUN],
      [third, third],
      [BEGUN, fourth],
    ],
    '123',
  ],
])('reads a story %s from its first part on', (_, posts, order) => {
  const list = collectionId('road')
  const database = migrated('126-picked-stories-in-order', database => {
    // Empties all lists, so that only the posts of this case stand in the one under test.
    database.run('update posts set postListId = null')
    database.run('update postLists set createdAt = ? where id = ?', BEGUN, list)
    // Any posts will do: place, time and content are overwritten, the content with the post's
    // number in the case, from 1 on.
    const ids = database.all<{ id: string }>('select id from posts limit ?', posts.length)
    for (const [index, [place, writtenAt]] of posts.entries()) {
      database.run(
        'update posts set postListId = ?, listPlace = ?, createdAt = ?, content = ? where id = ?',
        ...[list, place, writtenAt, String(index + 1), ids[index]!.id],
      )
    }
  })
  // The highest place is read first. With the places as they were put in, the first case would
  // read 4312 and the second 3124, and the migration has to make 1234 of both. The last two
  // already read 4132 and 123, and have to stay so.
  const read = database.all<{ content: string }>(
    'select content from posts where postListId = ? order by listPlace desc',
    list,
  )
  expect(read.map(({ content }) => content).join('')).toBe(order)
  database.close()
})
