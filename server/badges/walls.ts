import { BadgeWallLayout, CurrencyType } from '@/base/enums'
import { texts, whole } from '../arguments'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { wonBadges } from './badges'
import { badges } from './chains'

interface WallStyle {
  wallType: number
  wallName: string
  /** Won by so many badges; */
  condition?: number
  /** or bought for so much. */
  price?: number
  currencyType?: number
}

/** The first is everybody's. */
export const wallStyles: WallStyle[] = [
  { wallType: BadgeWallLayout.ROW, wallName: '暖灯搁架' },
  { wallType: BadgeWallLayout.HONEYCOMB_B, wallName: '星夜连线', condition: 6 },
  {
    wallType: BadgeWallLayout.HONEYCOMB_A,
    wallName: '丝绒宝匣',
    price: 300,
    currencyType: CurrencyType.QIB,
  },
]

/** On the largest wall. The others show the first of them, and keep the rest for the next one. */
const PLACES = 9

export function styleOf(wallType: unknown) {
  const style = wallStyles.find(style => style.wallType === whole(wallType))
  if (!style) throw new Refusal('没有这个墙面')
  return style
}

export const hasWall = (database: Database, userRoleId: string, { wallType }: WallStyle) =>
  wallType === wallStyles[0]!.wallType ||
  Boolean(database.one('select 1 from ownedWalls where userRoleId = ? and wallType = ?', userRoleId, wallType))

/** Refuses one that the role doesn't have. */
export function ownStyle(database: Database, userRoleId: string, wallType: unknown) {
  const style = styleOf(wallType)
  if (!hasWall(database, userRoleId, style)) throw new Refusal('还没有获得这个墙面')
  return style
}

/** False when the role has had it. */
export const giveWall = (database: Database, userRoleId: string, { wallType }: WallStyle) =>
  database.run('insert or ignore into ownedWalls (userRoleId, wallType) values (?, ?)', userRoleId, wallType) > 0

/** A style has been earned and waits to be taken. */
export const hasWallToTake = (database: Database, userRoleId: string) => {
  const { size } = wonBadges(database, userRoleId)
  return wallStyles.some(style => style.condition && style.condition <= size && !hasWall(database, userRoleId, style))
}

/** What hangs there: badges by place. */
export function wallOf(database: Database, userRoleId: string) {
  const row = database.one<{ wallType: number; places: string }>(
    'select wallType, places from badgeWalls where userRoleId = ?',
    userRoleId,
  )
  const ids: (string | null)[] = JSON.parse(row?.places ?? '[]')
  const badgeWearVoList = ids.flatMap((id, siteIndex) => {
    const badge = id && badges.find(badge => badge.id === id)
    return badge ? { badgeId: badge.id, icon: badge.icon, name: badge.name, siteIndex } : []
  })
  return { wallType: row?.wallType ?? wallStyles[0]!.wallType, badgeWearVoList }
}

/** Makes the style the role's own and keeps what hangs there, or hangs `places` in its stead. */
export function setWall(database: Database, userRoleId: string, { wallType }: WallStyle, places?: (string | null)[]) {
  database.run(
    `insert into badgeWalls (userRoleId, wallType, places) values (?1, ?2, ifnull(?3, '[]'))
     on conflict do update set wallType = ?2, places = ifnull(?3, places)`,
    userRoleId,
    wallType,
    places && JSON.stringify(places),
  )
}

/** The places of a wall as the app tells them. All is right, or nothing hangs: half a wall is what nobody has arranged. */
export function readPlaces(database: Database, userRoleId: string, worn: unknown) {
  const places: (string | null)[] = Array(PLACES).fill(null)
  const own = wonBadges(database, userRoleId)
  if (!Array.isArray(worn) || worn.length > PLACES) throw new Refusal('徽章墙保存失败')
  for (const entry of worn) {
    const [[badgeId = ''], siteIndex] = [texts([entry?.badgeId]), whole(entry?.siteIndex, -1)]
    if (!own.has(badgeId)) throw new Refusal('还没有获得这枚徽章')
    if (places[siteIndex] !== null || places.includes(badgeId)) throw new Refusal('徽章墙保存失败')
    places[siteIndex] = badgeId
  }
  return places
}
