/*
 * Fills the database with a world on the first start and tops up a few things on later ones.
 * seedWorld looks for a planet to decide whether the world is there; if not, seedNewWorld runs the
 * seeders in one transaction. Their order matters: the catalogue comes before the accounts that
 * play its roles, and accounts and residents before roleOf, which reads who plays whom once and is
 * then shared by the later seeders.
 */
import { DAY, HOUR } from '@/base/durations'
import { CurrencyType, FriendAddSource, FriendApplyStatus, GiveType } from '@/base/enums'
import type { Database } from '../database'
import { makeFriends } from '../friends/friends'
import { addToBag } from '../items/bag'
import { accountId, recordId } from '../ids'
import { givePack } from '../items/festive-packs'
import { changeBalance } from '../payment/purse'
import { experienceFor } from '../roles/levels'
import type { World } from '../world'
import { accounts, areaAdmin, friendships } from './accounts'
import { catalogueRoleId, seedCatalogue } from './catalogue'
import { seedCollections } from './collections'
import { seedConversations } from './conversations'
import { dress, seedWardrobes } from './wardrobes'
import { seedDeclarations } from './declarations'
import { firstBag, firstWon, gifts } from './goods'
import { firstFestivePacks, seedFestivePacks } from './festive-packs'
import { seedBadges } from './badges'
import { seedBonds } from './bonds'
import { seedHomes } from './homes'
import { seedNotices } from './notices'
import { addCardLabels, seedCardLabels, seedRoleCards } from './card-labels'
import { seedPosts } from './posts'
import { seedResidents } from './residents'
import { seedScripts } from './scripts'
import { stockStore } from './stock'
import { seedSeason } from './season'
import { seedTitles } from './titles'
import { publicId, seededRoleId } from './role-id'

export { seededRoleId }

/**
 * Each account gets an identity to log in with, money, a first bag and packs, and then its roles.
 * The first role listed for a phone number is the one the account starts as.
 */
function seedAccounts(database: Database) {
  const now = Date.now()
  for (const [phone, roles] of Object.entries(accounts)) {
    const userId = accountId(phone)
    const createdAt = now - 30 * DAY
    const names = Object.keys(roles)
    // The last two digits of the phone number tell accounts apart in role ids, so no two seeded
    // numbers may share them if they play the same character.
    const idOf = (character: string) => seededRoleId(`${phone.slice(-2)}/${character}`)
    database.insert('accounts', {
      id: userId,
      currentRoleId: idOf(names[0]!),
      newbieRewardAt: createdAt,
      isAreaAdmin: phone === areaAdmin,
      createdAt,
    })
    // The nickname keeps the first three and the last four digits and masks what lies between. A
    // number shorter than seven digits wouldn't match and would stay as it is.
    database.insert('identities', {
      kind: 'phone',
      identity: phone,
      userId,
      nickName: phone.replace(/^(...).*(....)$/, '$1****$2'),
    })

    changeBalance(database, userId, CurrencyType.QIB, 3_000, '新人礼包')
    changeBalance(database, userId, CurrencyType.STAR, 600, '新人礼包')
    for (const [gift, count] of Object.entries(firstBag)) {
      addToBag(database, userId, recordId(`gift ${gift}`), count, '新人礼包')
    }
    // Unlike the first bag, these come with a moment counted from now: 20 hours ahead for the
    // lucky-cat, 150 for the umbrella.
    for (const [gift, [count, hours]] of Object.entries(firstWon)) {
      addToBag(database, userId, recordId(`gift ${gift}`), count, '任务奖励', now + hours * HOUR)
    }

    for (const pack of firstFestivePacks) givePack(database, userId, pack)

    for (const [order, character] of names.entries()) {
      const { signature, tags, level, frame, bubble } = roles[character]!
      const id = idOf(character)
      // Counts the new player and reads the count back in one statement, so userNum below is this
      // player's own place among those of the role. The character must be in the catalogue, or
      // there is no row to read.
      const role = database.one<{ headIcon: string; userCount: number; planetId: string }>(
        'update roles set userCount = userCount + 1 where id = ? returning headIcon, userCount, planetId',
        catalogueRoleId(character),
      )!
      database.insert('userRoles', {
        id,
        userId,
        roleId: catalogueRoleId(character),
        pid: publicId(id),
        userNum: role.userCount,
        roleHeadIcon: role.headIcon,
        signature,
        tags,
        experience: experienceFor(level) + 10,
        playedAt: now - order * DAY,
        createdAt,
      })
      // Order 0 is the role in currentRoleId, so the account lives on the planet of that role.
      if (!order) database.run('update accounts set planetId = ? where id = ?', role.planetId, userId)
      // Frame and bubble may each be missing. They are put on after the role has been inserted, as
      // dress works on its id.
      for (const item of [frame, bubble]) if (item) dress(database, id, item)
    }
  }
}

function seedRelations(database: Database) {
  const createdAt = Date.now() - 7 * DAY
  for (const [asker, asked] of friendships) {
    const [from, to] = [seededRoleId(asker), seededRoleId(asked)]
    // The request and the friendship share this id.
    const id = recordId(`friends ${asker} ${asked}`)
    const request = { id, userRoleIdFrom: from, userRoleIdTo: to, addSource: FriendAddSource.MANUAL_SEARCH }
    const accepted = { status: FriendApplyStatus.ACCEPTED, isRead: 1, createdAt, updatedAt: createdAt }
    database.insert('friendRequests', { ...request, ...accepted, addWording: '一起对戏吗？' })
    makeFriends(database, id, from, to, createdAt)
    // Friends follow each other, which takes one row for each direction.
    database.insert('follows', { fromUserRoleId: from, toUserRoleId: to, createdAt })
    database.insert('follows', { fromUserRoleId: to, toUserRoleId: from, createdAt })
  }
}

/** Every friend has given something, so that the rankings have a beginning. */
function seedGivenGifts(database: Database) {
  const now = Date.now()
  for (const [index, [giver, receiver]] of friendships.entries()) {
    const { key, currencyValue } = gifts[index % gifts.length]!
    // Runs from 1 to 5 and starts over. The friendship at index 2 gives 3 coffees at 12, so it is
    // worth 36 and two hours old.
    const giftCount = 1 + (index % 5)
    // Just the log is written; no purse or bag changes.
    database.insert('giftLogs', {
      id: recordId(`given ${giver} ${receiver}`),
      userRoleIdFrom: seededRoleId(giver),
      userRoleIdTo: seededRoleId(receiver),
      giftId: recordId(`gift ${key}`),
      giftCount,
      giveType: GiveType.GIVE_FRIEND,
      worth: currencyValue * giftCount,
      createdAt: now - index * HOUR,
    })
  }
}

/** Those of the seeded accounts come first; "12/sun-wukong" means a certain one. */
function roleOf(database: Database) {
  // Read once, so roles inserted after this call aren't found.
  const rows = database.all<{ id: string; roleId: string; name: string }>(
    `select userRoles.id, roleId, name from userRoles join roles on roles.id = roleId
     order by userRoles.createdAt, userRoles.rowid`,
  )
  const byId = new Map(rows.map(row => [row.id, row]))
  // A Map keeps the last entry for a key, so reversing the rows lets the earliest player of a
  // character win.
  const byCharacter = new Map(rows.toReversed().map(row => [row.roleId, row]))
  return (name: string) => {
    const role = name.includes('/') ? byId.get(seededRoleId(name)) : byCharacter.get(catalogueRoleId(name))
    if (!role) throw new Error(`Nobody plays ${name}`)
    return role
  }
}

/** Fills an empty database with a world to arrive in: the same one, with the same ids, everywhere. */
export function seedWorld({ database, messaging }: Pick<World, 'database' | 'messaging'>) {
  stockStore(database)
  // One planet stands for the whole world: if there is any, none of the seeders in seedNewWorld
  // run again. What stands outside this condition runs on each start and must cope with rows that
  // already exist.
  if (!database.one('select 1 from planets')) seedNewWorld({ database, messaging })
  addCardLabels(database)
  seedBadges(database)
}

function seedNewWorld({ database, messaging }: Pick<World, 'database' | 'messaging'>) {
  // Without the transaction, a seeder that throws halfway could leave planets behind, and the next
  // start would take the world for complete.
  database.transaction(() => {
    seedCatalogue(database)
    seedFestivePacks(database)
    seedAccounts(database)
    seedRelations(database)
    seedGivenGifts(database)
    seedResidents(database)
    const roles = roleOf(database)
    seedTitles(database, roles)
    seedHomes(database, roles)
    seedBonds(database, roles)
    seedSeason(database)
    seedWardrobes(database, roles)
    seedCardLabels(database)
    seedRoleCards(database)
    seedCollections(database)
    seedPosts(database, roles)
    seedScripts(database, roles)
    seedNotices(database)
    seedConversations({ database, messaging })
    seedDeclarations(database, roles)
  })
}
