/*
 * Answers what the app asks about bonds, and makes the changes that their members may make: pages
 * of a role's bonds, one bond in detail, its stars, settings and gifts, and the album of cards.
 * Most reads of a single bond pass through bondFor, whose test decides who may look; changes pass
 * through bondToChange, which wants the acting role as a member and the bond still in force. Lists
 * take their page from pageRange, then either count the total or read one row too many to learn
 * whether more follows.
 */
import { bondRows } from '@/api/operations/bonds'
import { mostStars } from '@/base/bond-value'
import { DAY } from '@/base/durations'
import { CurrencyType, ItemType } from '@/base/enums'
import { flag, pageRange, text, whole } from '../arguments'
import type { Database } from '../database'
import { dateText } from '../date-text'
import { answer, Refusal, type Call } from '../handler'
import { HELD } from '../items/bag'
import type { ItemRow } from '../items/items'
import { userRoleRow } from '../roles/user-roles'
import { checkPartner, checkTie, declarationIn, note } from './binding'
import { bondRecords, bondsOf, countBonds, IN_FORCE, OF_ROLE, RETAIN_DAYS, stageOf, type BondRow } from './bonds'
import { cardLook, faceImage, GROUP } from './cards'
import { bondLevels } from './levels'
import { bondFor, bondToChange, placesIn } from './members'
import { asked, openRelease } from './requests'

/**
 * Lets bondFor open a bond to whoever asks; one that is unknown, gone for good or without members
 * is still refused.
 */
const anybody = () => true

const STAR_RULES =
  '<p>给羁绊送礼，它的羁绊值就会增长，每一星有十个等级。</p>' +
  '<p>升到十级后，羁绊里的任何一位都可以点亮下一颗星，并解锁新的卡面。</p>' +
  '<p>N 卡最多一星，R 两星，SR 三星，SSR 四星，SP 五星，UR 六星。</p>'

/** The smallest thing that one can give a bond, by a single tap. */
const quickGift = (database: Database) =>
  database.one(
    `select id, giftName, icon, currencyType, currencyValue, currencyValue as qib, friendship from gifts
     where currencyType = ${CurrencyType.QIB} order by currencyValue, position limit 1`,
  )

/** A card shows each of its stars. */
function faces(bond: BondRow) {
  const look = { ...cardLook(bond), name: bond.name, motionGroup: '' }
  // One more than the stars, because the face without a star counts too: a card of at most three
  // stars gives levels 0 to 3, from `lovers.webp` to `lovers-3.webp`.
  return Array.from({ length: mostStars(bond.bondQuality) + 1 }, (_, drillLevel) => ({
    ...look,
    drillLevel,
    imageUrl: faceImage(bond.imageUrl, drillLevel),
  }))
}

/** Those that its members may still bring back, too. */
const notGone = () => `(${IN_FORCE} or bonds.releasedAt > ${Date.now() - RETAIN_DAYS * DAY})`

/**
 * `which` becomes part of the SQL, so it has to be a condition written in code and never something
 * taken from `args`. The count and the page must get the same one, or `hasMore` would not fit the
 * rows.
 */
function pageOfBonds(database: Database, userRoleId: string, args: object, which = IN_FORCE) {
  const { pageNum, pageSize, offset } = pageRange(args)
  const totalNum = countBonds(database, userRoleId, which)
  const dataList = bondsOf(database, userRoleId, pageSize, offset, which)
  // With an offset of 20 and pages of 10, a total of 30 ends here, while 31 leaves one more page.
  return { dataList, pageNum, totalNum, hasMore: flag(totalNum > offset + pageSize) }
}

/** One page of rows, which `sql` gives newest or strongest first. */
function pageOfGifts<Row>(database: Database, sql: string, bondId: string, args: object) {
  const { pageNum, pageSize, offset } = pageRange(args)
  // `sql` uses ?1 for the bond, so the page takes ?2 and ?3. One row beyond the page is read: for
  // pages of 20, a 21st row is cut off below and only tells that more follows.
  const rows = database.all<Row>(`${sql} limit ?2 offset ?3`, bondId, pageSize + 1, offset)
  return { dataList: rows.slice(0, pageSize), pageNum, hasMore: flag(rows.length > pageSize) }
}

/** Told to an account in the bond: that it is asked to release it, and whether one of its roles has yet to answer. */
function releaseToAnswer({ database, account }: Call, bondId: string) {
  const request = openRelease(database, bondId)
  // One account may have several roles in the same bond, so all of its answers are gathered. Null
  // means not yet answered.
  const own = request ? asked(database, request).filter(({ userId }) => userId === account.id) : []
  const awaited = own.find(({ agrees }) => agrees === null)
  // `own` is empty when there is no request, hence the `!`. An empty `awaitedRoleId` tells that
  // each of the account's roles has answered already.
  return own.length ? { bondApplyId: request!.id, awaitedRoleId: awaited?.userRoleId ?? '' } : undefined
}

/**
 * Shared by the three gift lists. The bond must stay ?1, since pageOfGifts appends the parameters
 * that follow.
 */
const GIVEN = `
  from bondGifts join giftLogs on giftLogs.id = giftLogId join gifts on gifts.id = giftId
  join userRoles on userRoles.id = userRoleIdFrom join roles on roles.id = roleId where bondId = ?1`
const GIVER = 'userRoles.id as userRoleId, name as roleName, roleHeadIcon, pid'

export const bonds = answer(bondRows, {
  queryFriendBond: (args, { database }) => pageOfBonds(database, text(args.userRoleId), args),

  /** The role's own player sees those that have just been released, too. */
  queryBondWitnessList(args, { database, caller }) {
    const role = userRoleRow(database, text(args.userRoleId))
    // Accounts are compared, not roles, so players see the released bonds of any role of theirs,
    // whichever one is acting.
    const isOwn = role?.userId === caller?.id
    return pageOfBonds(database, role?.id ?? '', args, isOwn ? notGone() : IN_FORCE)
  },

  queryBondWitnessOverview({ userRoleId }, { database }) {
    const role = userRoleRow(database, text(userRoleId))
    if (!role) throw new Refusal('该角色不存在')
    const { name: roleName, roleHeadIcon, pid } = role
    // An aggregate without grouping gives one row even when nothing matches, hence the `!`;
    // `ifnull` turns the sum of no bonds into 0. `distinct` counts a friend once, however many
    // bonds in force the two share.
    const totals = database.one<Record<'totalBondValue' | 'bondRelationNum' | 'friendNum', number>>(
      `select ifnull(sum(bondValue), 0) as totalBondValue, count(*) as bondRelationNum,
         (select count(distinct bondMembers.userRoleId) from bondMembers join bonds on bonds.id = bondId
          where ${OF_ROLE} and ${IN_FORCE} and bondMembers.userRoleId <> ?1) as friendNum
       from bonds where ${OF_ROLE} and ${IN_FORCE}`,
      role.id,
    )!
    return { roleName, roleHeadIcon, pid, ...totals }
  },

  /** Of another role: before a card is bought for it. */
  queryCheckBindBond({ toUserRoleId, bondCardId }, call) {
    const { database, account, roleId } = call
    const partner = text(toUserRoleId)
    // Without a partner, or with the role itself, nothing is checked and only the two flags are
    // answered.
    if (partner && partner !== roleId) {
      checkPartner(call, partner)
      checkTie(call, text(bondCardId), [roleId, partner])
    }
    // HELD takes the first two values of its query, the account and the present time, so they have
    // to stand before the item type.
    return {
      hasFriend: flag(Boolean(database.one('select 1 from friends where userRoleId = ? and endedAt is null', roleId))),
      isHasBondItem: flag(
        Boolean(
          database.one(
            `select 1 from ${HELD} join items on items.id = itemId where count > 0 and type = ?`,
            ...[account.id, Date.now(), ItemType.RELATIONSHIP_CARD],
          ),
        ),
      ),
    }
  },

  bondRelationDetail({ bondRelationId }, call) {
    const { bond } = bondFor(call, bondRelationId, anybody)
    const cards = faces(bond)
    // While no face is chosen, `cardFace` adds nothing to the record. The test is against null
    // because 0, the face without a star, is a valid choice.
    return {
      ...bondRecords(call.database, [bond])[0],
      ...(bond.cardFace !== null && { cardFace: bond.cardFace }),
      drillItemConfigList: cards,
      multiBondDrillConfigList: cards,
      drillDesc: STAR_RULES,
      quickGift: quickGift(call.database),
      release: releaseToAnswer(call, bond.id),
    }
  },

  drillLevelList: () => bondLevels,

  /** One star, once the worth suffices. */
  bondDrillUpgrade({ bondRelationId }, call) {
    const { bond } = bondToChange(call, bondRelationId)
    const { hasDrillLevel } = stageOf(bond)
    // By the levels test, an SR bond without stars may have none at a worth of 80 and one at 90. A
    // bond with one star may have two even at 5000, so each call lifts it by a single star. At the
    // last star of its card the number no longer grows, and this refuses.
    if (hasDrillLevel <= bond.stars) throw new Refusal('羁绊值还不够，先送些礼物吧')
    call.database.run('update bonds set stars = ? where id = ?', hasDrillLevel, bond.id)
    // starCard reads this event to find which star the role has lifted, so it has to be noted
    // along with the update.
    note(call.database, bond.id, 'star', call.roleId, hasDrillLevel)
    return { drillLevel: hasDrillLevel }
  },

  editCardFace({ bondRelationId, cardFace }, call) {
    const { bond } = bondToChange(call, bondRelationId)
    // faceOf throws on a locked face before anything is written.
    call.database.run('update bonds set cardFace = ? where id = ?', faceOf(bond, cardFace), bond.id)
  },

  /** Only what is sent changes. The words are those of who has offered the bond. */
  saveBondRelationSettings({ bondRelationId, cardFace, declaration, positionType, memberPositions }, call) {
    const { database, account } = call
    const { bond, members } = bondToChange(call, bondRelationId)
    if (cardFace !== undefined)
      database.run('update bonds set cardFace = ? where id = ?', faceOf(bond, cardFace), bond.id)
    if (declaration !== undefined) {
      const words = declarationIn(declaration)
      if (!words) throw new Refusal('宣言不能为空!')
      // The account has to own the role that offered the bond, but need not be acting as that
      // role: another of its roles in the bond will do.
      if (!members.some(role => role.userRoleId === bond.userRoleId && role.userId === account.id))
        throw new Refusal('只有发起羁绊的人可以修改宣言')
      database.run('update bonds set declaration = ? where id = ?', words, bond.id)
    }

    // Starts from the places held now, so that members who are not mentioned keep theirs. Roles
    // that are no members are passed over below.
    const places = new Map(members.map(role => [role.userRoleId, role.positionType]))
    if (cardLook(bond).bondType === GROUP) {
      for (const { userRoleId, positionType: place } of placesIn(memberPositions))
        if (places.has(userRoleId)) places.set(userRoleId, place)
    } else if (positionType !== undefined) {
      // The number sent is the place of the role that offered the bond, whoever sends it: 2 puts
      // that role at 2 and the other at 3 - 2 = 1.
      const own = whole(positionType, 1, 1, 2)
      for (const id of places.keys()) places.set(id, id === bond.userRoleId ? own : 3 - own)
    }
    // Members may trade places, but none may be doubled or left empty. With 1, 2, 3, 4 held, 2, 1,
    // 3, 4 sorts to the same list and passes, while 1, 1, 3, 4 differs at the second entry and is
    // refused. Both lists have to be sorted in the same way.
    const wanted = [...places.values()].sort()
    const held = members.map(role => role.positionType).sort()
    if (wanted.some((place, index) => place !== held[index])) throw new Refusal('头衔位置有误')
    for (const [userRoleId, position] of places) {
      database.run(
        'update bondMembers set position = ? where bondId = ? and userRoleId = ?',
        ...[position, bond.id, userRoleId],
      )
    }
  },

  queryBondRelationGuardList({ bondRelationId, ...args }, call) {
    const { bond } = bondFor(call, bondRelationId, anybody)
    // Gifts are summed for each giving role. The role's id settles ties, as an order that varied
    // between calls could repeat or skip rows from page to page.
    const sql = `select ${GIVER}, sum(bondValue) as guardValue ${GIVEN}
      group by userRoles.id order by guardValue desc, userRoles.id`
    return pageOfGifts(call.database, sql, bond.id, args)
  },

  queryBondRelationGiftList({ bondRelationId, ...args }, call) {
    const { bond } = bondFor(call, bondRelationId, anybody)
    const sql = `select ${GIVER}, giftName, icon as giftIcon, giftCount as giftNum, giftLogs.createdAt ${GIVEN}
      order by giftLogs.createdAt desc, giftLogId`
    return withDates(pageOfGifts(call.database, sql, bond.id, args))
  },

  /** For its members. */
  queryBondRelationValueList({ bondRelationId, ...args }, call) {
    // Any role of the account in the bond will do. Others get the same refusal as for a bond that
    // does not exist.
    const { bond } = bondFor(call, bondRelationId, ({ userId }) => userId === call.account.id)
    // This `bondValue` is what the gift added, with lucky ones counted by feedBond: three gifts of
    // friendship 10, one of them lucky, give 10 * (3 + 1) = 40.
    const sql = `select giftName, giftCount as giftNum, giftLogs.createdAt, bondGifts.bondValue ${GIVEN}
      order by giftLogs.createdAt desc, giftLogId`
    return withDates(pageOfGifts(call.database, sql, bond.id, args))
  },

  /** All cards; those that have never bound the role are locked. */
  queryBondAlumList({ userRoleId, ...args }, { database }) {
    const { pageNum, pageSize, offset } = pageRange(args)
    // Released bonds unlock a card as well, since the subquery does not ask for IN_FORCE. Unlocked
    // cards come first, and `rowid` keeps the order steady across pages.
    const cards = database.all<ItemRow & { isOwn: 0 | 1 }>(
      `select items.*, items.id in (select itemId from bonds where ${OF_ROLE}) as isOwn from items
       where type = ${ItemType.RELATIONSHIP_CARD} order by isOwn desc, items.rowid limit ?2 offset ?3`,
      ...[text(userRoleId), pageSize + 1, offset],
    )
    const dataList = cards.slice(0, pageSize).map(card => ({
      bondCardId: card.id,
      bondCardName: card.name,
      bondCardImage: card.imageUrl,
      remark: card.descr,
      ...cardLook(card),
      locked: flag(!card.isOwn),
      bondValue: card.bondValue,
      initDrillLevel: 0,
    }))
    return { dataList, pageNum, hasMore: flag(cards.length > pageSize) }
  },

  /** When the role was bound by a card, and released, each time with whom; the latest first. */
  queryBondAlumDetail({ bondCardId }, { database, roleId }) {
    // The others come as JSON text in a column, which spares a query for each event. Star events
    // must stay out, because whatever is not 'formed' is shown as status 2 below.
    const events = database.all<{ event: string; createdAt: number; others: string }>(
      `select event, bondEvents.createdAt,
         (select json_group_array(json_object('roleName', name, 'pid', pid) order by position)
          from bondMembers join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId
          where bondId = bonds.id and userRoles.id <> ?1) as others
       from bondEvents join bonds on bonds.id = bondId
       where ${OF_ROLE} and itemId = ?2 and event <> 'star' order by bondEvents.createdAt desc, bondEvents.id desc`,
      ...[roleId, text(bondCardId)],
    )
    const dataList = events.map(({ event, createdAt, others }) => ({
      time: dateText(createdAt).slice(0, 10),
      status: event === 'formed' ? 1 : 2,
      members: JSON.parse(others),
    }))
    return { dataList }
  },
})

/** Only the faces of stars that the bond has. */
function faceOf({ stars }: BondRow, cardFace: unknown) {
  // The fallback of -1 keeps a missing face from passing as face 0. With two stars, 0, 1 and 2
  // pass and 3 is refused.
  const face = whole(cardFace, -1)
  if (face < 0 || face > stars) throw new Refusal('该卡面还未解锁')
  return face
}

const withDates = ({ dataList, ...page }: ReturnType<typeof pageOfGifts<any>>) => ({
  ...page,
  dataList: dataList.map(({ createdAt, ...row }) => ({ ...row, sendGiftTime: dateText(createdAt) })),
})
