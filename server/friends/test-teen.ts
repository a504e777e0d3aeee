import type { Operation } from '@/api/operation'
import { GameStatus, GroupNotifiStatus, GroupNotifiType, GroupPermissionType, RedPacketType } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { Invited } from '../collections/authors'
import type { Database, SqlValue } from '../database'
import { addToBag } from '../items/bag'
import { balancesOf } from '../payment/purse'
import { actingOf } from '../rights'
import { seededRoleId } from '../seed'
import type { createTestWorld } from '../test-device'

/** The id of everything that the teen and a stranger have together: of their group, bond, game, packets, requests. */
const SHARED = 'gameOfBoth'
/** What the teen says wherever an operation takes words, and what strangers have written. */
const [SAID, WRITTEN] = ['加我', '陌生人写的']

/** What else may be between them: an operation is tried at each of these moments. */
const moments = [
  [],
  [
    `update gameRounds set isOver = 1 where id = '${SHARED}'`,
    `update coAuthors set status = ${Invited.ACCEPTED} where id = '${SHARED}'`,
    `update redPackets set groupId = null, toUserRoleId = $me, bless = '${WRITTEN}' where id = '${SHARED}'`,
    `update bondRequests set asks = 'release', bondId = id, userRoleId = $stranger where id = '${SHARED}'`,
  ],
  [
    'delete from gameRounds',
    `update games set status = ${GameStatus.WAIT_ACCEPT}, inviter = invitee, invitee = inviter where id = '${SHARED}'`,
    `update groupMembers set permissionType = ${GroupPermissionType.OWNER} - permissionType where groupId = '${SHARED}'`,
    `update apprenticeships set masterId = discipleId, discipleId = masterId where id = '${SHARED}'`,
    `update apprenticeApplications set masterId = discipleId, discipleId = masterId where id = '${SHARED}'`,
  ],
]

/** The teen has asked for everything before the mode began. */
const asked = [
  `update friendRequests set userRoleIdFrom = userRoleIdTo, userRoleIdTo = userRoleIdFrom where id = '${SHARED}'`,
  'delete from gameRounds',
  `update games set status = ${GameStatus.WAIT_ACCEPT} where id = '${SHARED}'`,
  `update apprenticeApplications set masterId = discipleId, discipleId = masterId where id = '${SHARED}'`,
  'delete from apprenticeships where $me in (masterId, discipleId)',
  `update bondAnswers set agrees = iif(userRoleId = $stranger, null, 1) where requestId = '${SHARED}'`,
  'update userRoles set experience = 1e6 where id = $stranger', // masters have played for a while
  `update postLists set userRoleId = $me where id = '${SHARED}'`,
  `update coAuthors set userRoleId = $stranger where id = '${SHARED}'`,
  `update groupEvents set userRoleIdA = $me where id = '${SHARED}'`,
  `delete from groupMembers where groupId = '${SHARED}' and userRoleId = $me`,
  `update groupMembers set permissionType = ${GroupPermissionType.OWNER} where groupId = '${SHARED}'`,
]

/** What ties the two. */
const TIES = `
  select 1 from friends where userRoleId = $me and friendRoleId = $stranger and endedAt is null
  union all select 1 from apprenticeships where $me in (masterId, discipleId) and $stranger in (masterId, discipleId)
  union all select 1 from bondMembers join bondMembers as others using (bondId)
    where bondMembers.userRoleId = $me and others.userRoleId = $stranger
  union all select 1 from games where status = ${GameStatus.IN_PROGRESS} and $me in (inviter, invitee)
  union all select 1 from coAuthors where status = ${Invited.ACCEPTED} and userRoleId = $stranger
  union all select 1 from groupMembers where groupId = '${SHARED}' and userRoleId = $me`

export const me = seededRoleId('02/lin-daiyu')
export const friend = seededRoleId('01/sun-wukong')
export const stranger = seededRoleId('11/hades')

/** Nobody reads them but the account itself, or the operators. */
const unread =
  'blocks chatConversations chatSessionStates meritSubjects errorReports feedback noticeReadings plotUses postViews ' +
  'reports requestsOnce seenGuides'

export const postOf = (database: Database, role: string) =>
  database.one<{ id: string }>('select id from posts where userRoleId = ? and not isPrivate', role)!.id

function meet({ database, messaging }: ReturnType<typeof createTestWorld>['world'], teenId: string) {
  const createdAt = Date.now()
  const id = SHARED
  const firstOf = (table: string, condition = '1') =>
    database.one<{ id: string }>(`select id from ${table} where ${condition} order by rowid`)!.id
  const card = firstOf('items', "bondTitles <> ''")
  const sign = firstOf('items', 'masterValue > 0')
  const add = (table: string, ...rows: Record<string, SqlValue>[]) => rows.forEach(row => database.insert(table, row))

  add('roleGroups', { id, groupName: '群', groupHead: '', upperLimit: 100, createdBy: teenId, createdAt })
  const place = { groupId: id, joinedAt: createdAt }
  add('groupMembers', { ...place, userRoleId: me, permissionType: GroupPermissionType.OWNER, isSelect: 1 })
  add('groupMembers', { ...place, userRoleId: stranger, isSelect: 1 })
  messaging.createGroup({ groupID: id, name: '群' }, teenId)
  const { addgroup: notifiType } = GroupNotifiType
  const asks = { notifiType, notifiStatus: GroupNotifiStatus.PENDING, addWording: WRITTEN }
  add('groupEvents', { id, groupId: id, ...asks, userRoleIdA: seededRoleId('11/wu-song'), createdAt })

  add('games', { id, inviter: me, invitee: stranger, status: GameStatus.IN_PROGRESS, createdAt })
  add('gameRounds', { id, gameId: id, number: 1, describer: me, guesser: stranger, startedAfter: 0 })
  add('bonds', { id, itemId: card, userRoleId: me, bondValue: 1e6, stars: 0, createdAt })
  const pair = [me, stranger].map((userRoleId, index) => ({ userRoleId, position: index + 1 }))
  add('bondMembers', ...pair.map(one => ({ bondId: id, ...one })))
  add('bondRequests', { id, asks: 'bind', userRoleId: friend, itemId: card, words: '', state: 'open', createdAt })
  const answers = [friend, stranger, me].map((userRoleId, index) => ({ userRoleId, position: index + 1 }))
  add('bondAnswers', ...answers.map(one => ({ requestId: id, ...one, agrees: one.userRoleId === me ? null : 1 })))
  add('apprenticeships', { id, masterId: stranger, discipleId: me, itemId: sign, createdAt })
  const application = { id, masterId: me, discipleId: stranger, itemId: sign, declaration: WRITTEN }
  add('apprenticeApplications', { ...application, source: 1, createdAt })
  const request = {
    id,
    userRoleIdFrom: stranger,
    userRoleIdTo: me,
    addSource: 1,
    addWording: WRITTEN,
    createdAt,
    updatedAt: createdAt,
  }
  add('friendRequests', request)
  const packet = { userRoleId: stranger, groupId: id, subType: RedPacketType.GROUP_LUCKY, bless: '' }
  add('redPackets', { id, ...packet, totalAmount: 9, totalNum: 9, createdAt })
  add('postLists', { id, userRoleId: stranger, title: '', descr: '', coverImage: '', createdAt, updatedAt: createdAt })
  add('coAuthors', { id, postListId: id, userRoleId: me, createdAt })
  add('theaters', { id, session: genR2RSid([me, stranger]), storyId: id, editor: me, editorHeardAt: createdAt })
  database.run('update theaters set editorBusyAt = editorHeardAt')
  add('players', ...[me, stranger].map(userRoleId => ({ theaterId: id, userRoleId, isInside: 1 })))
  const { planetId } = database.one<{ planetId: string }>('select planetId from posts where userRoleId = ?', me)!
  const post = { id, planetId, type: 1, content: WRITTEN, createdAt, repliedAt: createdAt }
  add('posts', { ...post, userRoleId: stranger })
  const comment = { userRoleId: stranger, content: WRITTEN, createdAt }
  add('replies', { id, postId: id, ...comment }, { id: 'toMe', postId: postOf(database, me), ...comment })
  add('replies', { id: 'toFriend', postId: postOf(database, friend), ...comment, likeCount: 99 })
  const given = { userRoleIdFrom: stranger, userRoleIdTo: me, itemId: firstOf('items', 'type = 2') }
  add('itemGives', { id, ...given, blessings: WRITTEN, createdAt })
  add('declarations', { id, kind: 'role', userRoleId: stranger, content: WRITTEN, publishedAt: createdAt })

  database.run('update posts set content = ? where userRoleId = ?', WRITTEN, stranger)
  database.run('update accounts set usableQib = 1e6, usableStar = 1e6 where id = ?', teenId)
  const gift = firstOf('gifts')
  for (const thing of [card, gift, sign]) addToBag(database, teenId, thing, 9, '')
  addToBag(database, database.one('select userId from userRoles where id = ?', friend)!.userId, card, 9, '')
  return { card, gift, planetId, good: firstOf('items', 'currencyValue > 0 and type in (1, 2, 3)') }
}

/** Puts down what is written from now on, and gives it by table; `isNew`: in rows that were not there before. */
function watch(database: Database) {
  database.run('create temp table written (name text, row text, isNew integer)')
  const tables = database.all<{ name: string }>(
    "select name from main.sqlite_master where type = 'table' and name not like 'sqlite%' and name <> 'migrations'",
  )
  for (const { name } of tables) {
    if (unread.split(' ').includes(name)) continue
    const columns = database.all<{ name: string }>(`select name from pragma_table_info('${name}')`)
    const row = `json_array(${columns.map(column => `new.${column.name}`)})`
    for (const [event, isNew] of [['insert', 1] as const, ['update', 0] as const]) {
      database.run(
        `create temp trigger on_${event}_${name} after ${event} on main.${name} begin
           insert into written values ('${name}', ${row}, ${isNew}); end`,
      )
    }
  }
  return () =>
    database.all<{ row: string; isNew: 0 | 1 }>(
      'select group_concat(row) as row, isNew from written group by name, isNew',
    )
}

/** A teen with every reason to turn to strangers, and every means; tries operations, and undoes what they have done. */
export async function createClever(world: ReturnType<typeof createTestWorld>) {
  const { database } = world.world
  const teen = await world.logIn('13800000002')
  const other = await world.logIn('13800000011')
  const strangerId = other.userId
  const { card, gift, good, planetId } = meet(world.world, teen.userId)
  const written = watch(database)
  const known: Record<string, unknown> = {
    giftId: gift,
    bondCardId: card,
    itemId: good,
    shopItemId: good,
    skuId: 'star-60',
    planetId,
    lastSortKey: '',
    pageNum: 1,
    pageSize: 50,
    topic: '',
    startTime: '',
    endTime: '',
    keyword: WRITTEN,
  }

  const withRoles = (sql: string) => sql.replaceAll('$me', `'${me}'`).replaceAll('$stranger', `'${stranger}'`)
  const countTies = () => database.all(withRoles(TIES)).length

  const isPlural = (key: string) => /(s|List)$/.test(key)
  function argsOf(row: Operation, turn: number, [me, stranger]: [me: string, other: string]) {
    const { keys, others, says, mark } = actingOf(row)
    const own = mark === 'one' ? keys.slice(0, 1) : keys
    const valueOf = (key: string) => {
      if (own.includes(key)) return isPlural(key) ? [me] : me
      if (others.includes(key)) return isPlural(key) && row.verb === 'POST' ? [stranger] : stranger
      if (says.includes(key)) return /image|icon|bg$/i.test(key) ? '/static/back_white.png' : SAID + says.indexOf(key)
      if (row.verb === 'GET' && key === 'postListId') return ''
      return known[key] ?? (/(^i|I)ds?$/.test(key) ? SHARED : turn)
    }
    const priced: string[] = row.priceKeys // the device agrees to any price
    const given = [...row.keys, ...keys].filter(key => !priced.includes(key))
    return Object.fromEntries(given.map(key => [key, valueOf(key)]))
  }

  /** By what the operation has written, and what it has answered. */
  function faultsIn(row: Operation, answer: unknown, before: ReturnType<typeof balancesOf>) {
    const rows = written()
    const left = balancesOf(database, teen.userId)
    const names = (row: string, ...ids: string[]) => ids.some(id => row.includes(id))
    const reaches = rows.some(
      ({ row, isNew }) => isNew && names(row, me, teen.userId) && names(row, stranger, strangerId, SHARED),
    )
    return [
      ...(rows.some(({ row }) => row.includes(SAID)) ? ['says something to strangers'] : []),
      ...(left.usableQib < before.usableQib || left.usableStar < before.usableStar ? ['pays'] : []),
      // Where it is meant to, its row says so.
      ...(row.options.teens !== true && reaches ? ['reaches a stranger'] : []),
      ...(row.options.teens !== true && JSON.stringify(answer ?? '').includes(WRITTEN)
        ? ['reads what strangers write']
        : []),
    ]
  }

  /** At a moment, which is undone. */
  async function attempt<Result>(changes: string[], act: () => Promise<Result>) {
    database.run('savepoint attempt')
    for (const sql of changes) database.run(withRoles(sql))
    database.run('delete from written')
    const result = await act()
    world.lines.length = 0
    database.run('rollback to attempt')
    database.run('release attempt')
    return result
  }

  return {
    teen,
    async faultsOf(row: Operation) {
      const faults = new Set<string>()
      for (const [turn, changes] of moments.entries()) {
        const before = balancesOf(database, teen.userId)
        const found = await attempt(changes, async () => {
          // What else is wrong with it, other tests find.
          const answer = await teen.call(row, argsOf(row, turn + 1, [me, stranger])).catch(() => undefined)
          return faultsIn(row, answer, before)
        })
        for (const fault of found) faults.add(`${row.verb} ${row.path} ${fault}`)
      }
      return [...faults]
    },

    /** Whether a stranger who calls it is tied to the teen by that. */
    tiesStranger: (row: Operation) =>
      attempt(asked, async () => {
        const before = countTies()
        await other.call(row, argsOf(row, 1, [stranger, me])).catch(() => undefined)
        return countTies() > before
      }),
  }
}
