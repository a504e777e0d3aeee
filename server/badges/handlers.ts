/*
 * Answers the app's calls about badges and about the walls they hang on. The first group reads
 * what a role has won, and two of its calls also use up news by marking rows as they read them.
 * The second shows, arranges, hands out and sells walls, leaving the checks and the storage to
 * walls.ts. Calls that look at a role take its id from the arguments, while those that change a
 * wall go by the acting role. What isn't allowed ends in a thrown Refusal.
 */
import { badgeRows } from '@/api/operations/badges'
import { BadgeCategory } from '@/base/enums'
import { ownsRole } from '../accounts/accounts'
import { flag, pageOf, text, whole } from '../arguments'
import type { Call } from '../handler'
import { answer, Refusal } from '../handler'
import { pay } from '../payment/purse'
import { timesDone } from '../tasks/merits'
import { badgeRecord, ofCategory, wonBadges } from './badges'
import { badges } from './chains'
import { giveWall, hasWall, hasWallToTake, ownStyle, readPlaces, setWall, styleOf, wallOf, wallStyles } from './walls'

const { ALL, SOCIAL, INTERACTION, CREATION, EASTER_EGG } = BadgeCategory
const categories: [type: number, typeName: string][] = [
  [ALL, '全部'],
  [SOCIAL, '社交'],
  [INTERACTION, '互动'],
  [CREATION, '创作'],
  [EASTER_EGG, '彩蛋'],
]

/**
 * Sent as unlockCondition. A style with a price counts as sold; the others, the first wall
 * included, count as won by badges.
 */
const BY_BADGES = 1
const FOR_MONEY = 2

const RULES = `<p><b>佩戴徽章</b></p><p>点一下墙面上的空位，再点下方的徽章，徽章就会挂上去。点一下已经挂好的徽章可以换掉它，点右上角的“-”可以取下。<b>保存之后</b>，来访的朋友才能在主页看到新的徽章墙。</p>
<p><b>获得徽章</b></p><p>交友、互动、创作都会点亮徽章。同一系列的徽章有三枚，<i>越难获得，镶边越华丽</i>。彩蛋徽章不写明获得方法，留给你自己发现。</p>
<p><b>更换墙面</b></p><p>不同的墙面有不同的位置和数量。集齐一定数量的徽章可以解锁新墙面，也可以用云栖币购买。更换墙面<b>不会丢失</b>已经摆好的徽章：位置较少的墙面先展示前面几枚，换回来时其余的还在原处。</p>`

/**
 * Goes by the account, so a role counts as the caller's own even while another role of that
 * account is acting. With no caller the answer is false.
 */
const isPlayer = ({ database, caller }: Call, userRoleId: string) =>
  caller !== null && ownsRole(database, caller.id, userRoleId)

export const roleBadges = answer(badgeRows, {
  getBadgeOverview({ userRoleId }, { database }) {
    const id = text(userRoleId)
    return {
      hasBadgeNum: wonBadges(database, id).size,
      totalBadgeNum: badges.length,
      hasNewWall: flag(hasWallToTake(database, id)),
      wallDesc: RULES,
    }
  },

  /** Only its player finds out what is new, once. */
  getBadgeTypeList({ userRoleId }, call) {
    const id = text(userRoleId)
    // Marking and reading are one statement, so a repeated call finds no news. isSeen is separate
    // from isAnnounced, which the pop-up sets: looking at the page doesn't cost the player the
    // congratulation.
    const news = isPlayer(call, id)
      ? call.database
          .all<{ badgeId: string }>(
            'update ownedBadges set isSeen = 1 where userRoleId = ? and not isSeen returning badgeId',
            id,
          )
          .map(({ badgeId }) => badgeId)
      : []
    // The tab for all badges never carries a mark, though a new badge belongs to it as well.
    const dataList = categories.map(([type, typeName]) => ({
      type,
      typeName,
      hasNew: flag(type !== ALL && ofCategory(type).some(badge => news.includes(badge.id))),
    }))
    return { dataList }
  },

  getBadgeList({ type, userRoleId, ...args }, call) {
    const id = text(userRoleId)
    const [won, isOwn] = [wonBadges(call.database, id), isPlayer(call, id)]
    const page = pageOf(ofCategory(whole(type)), args)
    return { ...page, dataList: page.dataList.map(badge => badgeRecord(badge, isOwn, won.get(badge.id))) }
  },

  /** The latest first. */
  getMyBadgeList({ type, userRoleId, ...args }, call) {
    const id = text(userRoleId)
    const [won, isOwn] = [wonBadges(call.database, id), isPlayer(call, id)]
    const own = ofCategory(whole(type)).filter(badge => won.has(badge.id))
    // The filter has made a new array, so sorting in place leaves the shared list of badges in its
    // order.
    const page = pageOf(
      own.sort((a, b) => won.get(b.id)! - won.get(a.id)!),
      args,
    )
    return { ...page, dataList: page.dataList.map(badge => badgeRecord(badge, isOwn, won.get(badge.id))) }
  },

  /** How far a role has come is its player's own business: it tells of chats, too. */
  getBadgeDetail({ badgeId, userRoleId }, call) {
    const { database } = call
    const asked = badges.find(badge => badge.id === text(badgeId))
    if (!asked) throw new Refusal('没有这枚徽章')
    const id = text(userRoleId)
    const [won, isOwn] = [wonBadges(database, id), isPlayer(call, id)]
    // The steps of a chain share one merit, so one total serves the whole group. After 12 gifts
    // the giver steps read 1 of 1, 10 of 10 and 12 of 100. Badges with a riddle give no numbers,
    // not even to the player.
    const times = timesDone(database, [id], asked.merit)
    return {
      description: asked.description,
      groupDetailList: badges
        .filter(badge => badge.groupId === asked.groupId)
        .map(badge => ({
          ...badgeRecord(badge, isOwn, won.get(badge.id)),
          ...(isOwn && !badge.riddle && { doneNum: Math.min(times, badge.times), needNum: badge.times }),
        })),
    }
  },

  /** Hands out each badge once: the app shows what it gets. */
  getBadgePopUpList(_, { database, roleId }) {
    const news = database.all<{ badgeId: string; wonAt: number }>(
      'update ownedBadges set isAnnounced = 1 where userRoleId = ? and not isAnnounced returning badgeId, wonAt',
      roleId,
    )
    // SQLite doesn't promise an order for returned rows, so the earliest win is put first here.
    const dataList = news
      .sort((a, b) => a.wonAt - b.wonAt)
      .flatMap(({ badgeId, wonAt }) => {
        // An id that isn't in the list is passed over, though its row has been marked as
        // announced.
        const badge = badges.find(badge => badge.id === badgeId)
        return badge ? { ...badgeRecord(badge, true, wonAt), description: badge.description } : []
      })
    return { dataList }
  },
})

export const badgeWalls = answer(badgeRows, {
  getMyBadgeWall({ userRoleId }, { database }) {
    const id = text(userRoleId)
    const hasBadge = flag(wonBadges(database, id).size > 0)
    return { ...wallOf(database, id), hasBadge, hasNew: flag(hasWallToTake(database, id)) }
  },

  getMyWallList: (_, { database, roleId }) => ({
    dataList: wallStyles
      .filter(style => hasWall(database, roleId, style))
      .map(({ wallType, wallName }) => ({ wallType, wallName, hasObtain: 1 })),
  }),

  getMyWallExchangeList(_, { database, roleId }) {
    const badgeNum = wonBadges(database, roleId).size
    // Progress stops at the condition: four badges show 4 of 6, nine show 6 of 6. Styles without a
    // condition show 0 of 0.
    const dataList = wallStyles.map(style => ({
      wallType: style.wallType,
      wallName: style.wallName,
      hasObtain: flag(hasWall(database, roleId, style)),
      unlockCondition: style.price ? FOR_MONEY : BY_BADGES,
      badgeNum: Math.min(badgeNum, style.condition ?? 0),
      totalBadgeNum: style.condition ?? 0,
      value: style.price ?? 0,
      valueType: style.currencyType ?? 0,
    }))
    return { dataList }
  },

  decorateWall({ wallType, badgeWearReqList }, { database, roleId }) {
    const style = ownStyle(database, roleId, wallType)
    // readPlaces runs before setWall and throws on a faulty arrangement, so the stored one stays
    // as it was.
    setWall(database, roleId, style, readPlaces(database, roleId, badgeWearReqList))
  },

  // Without places, setWall changes the style and keeps the stored arrangement.
  useWall: ({ wallType }, { database, roleId }) => setWall(database, roleId, ownStyle(database, roleId, wallType)),

  receiveWall({ wallType }, { database, roleId }) {
    const style = styleOf(wallType)
    // A style that is for sale has no condition and is refused here too. The badges are counted,
    // not spent, and the wall isn't put up until useWall is called.
    if (!style.condition || wonBadges(database, roleId).size < style.condition) throw new Refusal('徽章数量还不够')
    if (!giveWall(database, roleId, style)) throw new Refusal('已经领取过了')
  },

  buyWall({ wallType }, call) {
    const { database, roleId } = call
    const style = styleOf(wallType)
    if (!style.price) throw new Refusal('这个墙面不出售')
    // The insert decides who gets the wall: a repeated order adds no row and is refused before pay
    // is reached. When pay itself refuses, the wall must not stay, which the tests check by buying
    // after refused orders.
    if (!giveWall(database, roleId, style)) throw new Refusal('已经拥有这个墙面')
    pay(call, style.price, style.currencyType!, `购买徽章墙“${style.wallName}”`)
  },
})
