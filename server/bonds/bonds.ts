import type { BondMember } from '@/api/records/bond'
import { bondStage } from '@/base/bond-value'
import { DAY } from '@/base/durations'
import type { Database, SqlValue } from '../database'
import { dateText } from '../date-text'
import { cardLook, faceImage, GROUP, type CardRow } from './cards'
import { bondLevels } from './levels'

export interface BondRow extends CardRow {
  id: string
  itemId: string
  /** Who has offered it. */
  userRoleId: string
  declaration: string
  bondValue: number
  stars: number
  cardFace: number | null
  createdAt: number
  releasedAt: number | null
  /** Of its card. */
  name: string
  imageUrl: string
  /** Its members are asked whether it shall end. */
  isReleasing: 0 | 1
}

export type Member = Omit<BondMember, 'status'>

const BondStatus = { IN_FORCE: 1, RELEASED: 2, RELEASING: 5 } as const

/** For how long a request waits for its answers. */
export const ANSWER_WITHIN = DAY
/** So long a released bond can come back by being tied again; then it is gone. */
export const RETAIN_DAYS = 7

/** Conditions, to be used with a role's id as `?1`. */
export const OF_ROLE = 'bonds.id in (select bondId from bondMembers where userRoleId = ?1)'
export const IN_FORCE = 'bonds.releasedAt is null'

/** Conditions may name `bonds` and `items`. */
export const selectBonds = (database: Database, rest: string, ...values: SqlValue[]) =>
  database
    .all<BondRow & { askedAt: number }>(
      `select bonds.*, items.name, imageUrl, bondQuality, bondTitles,
         (select ifnull(max(createdAt), 0) from bondRequests
          where bondId = bonds.id and asks = 'release' and state = 'open') as askedAt
       from bonds join items on items.id = itemId ${rest}`,
      ...values,
    )
    .map(row => ({ ...row, isReleasing: row.askedAt > Date.now() - ANSWER_WITHIN ? 1 : 0 }) as BondRow)

/** Whether anything is left of it. */
export const isGone = ({ releasedAt }: Pick<BondRow, 'releasedAt'>) =>
  releasedAt !== null && releasedAt < Date.now() - RETAIN_DAYS * DAY

/** By the bond's id, in the order of their places. */
export function membersOf(database: Database, bondIds: string[]) {
  const rows = database.all<Member & { bondId: string }>(
    `select bondId, position as positionType, userRoles.id as userRoleId, userId, name as roleName, roleHeadIcon, pid
     from bondMembers join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId
     where bondId in (select value from json_each(?)) order by position, bondMembers.rowid`,
    JSON.stringify(bondIds),
  )
  return new Map<string, Member[]>(bondIds.map(id => [id, rows.filter(({ bondId }) => bondId === id)]))
}

/** Who has offered a bond, or ended it, with the first of the others. */
export function twoSides<Side extends { userRoleId: string }>(members: Side[], first: string) {
  const one = members.find(({ userRoleId }) => userRoleId === first) ?? members[0]
  return [one, members.find(member => member !== one)] as const
}

const statusOf = ({ releasedAt, isReleasing }: BondRow) =>
  releasedAt !== null ? BondStatus.RELEASED : isReleasing ? BondStatus.RELEASING : BondStatus.IN_FORCE

export const stageOf = ({ bondQuality, stars: drillLevel, bondValue }: BondRow) =>
  bondStage(bondLevels, { bondQuality, drillLevel, bondValue })

/** The face that the members have chosen, else that of the bond's stars. */
export const shownFace = ({ imageUrl, cardFace, stars }: BondRow) => faceImage(imageUrl, cardFace ?? stars)

/** As the app's pages read them. */
export function bondRecords(database: Database, rows: BondRow[]) {
  const members = membersOf(
    database,
    rows.map(({ id }) => id),
  )
  return rows.map(row => {
    const all = members.get(row.id) ?? []
    const [one, other] = twoSides(all, row.userRoleId)
    const look = cardLook(row)
    const { grade, currentLevelBondValue, nextBondValue, hasDrillLevel } = stageOf(row)
    return {
      bondRelationId: row.id,
      bondCardId: row.itemId,
      bondCardName: row.name,
      bondCardImage: shownFace(row),
      ...look,
      status: statusOf(row),
      ...(row.releasedAt !== null && { deadTime: dateText(row.releasedAt + RETAIN_DAYS * DAY) }),
      declaration: row.declaration,
      bondTime: dateText(row.createdAt).slice(0, 10),
      bondValue: row.bondValue,
      drillLevel: row.stars,
      grade,
      currentLevelBondValue,
      nextBondValue,
      hasDrillLevel,
      positionType: one?.positionType ?? 1,
      groupMembers: look.bondType === GROUP ? all : [],
      userId: one?.userId,
      userRoleId: one?.userRoleId,
      pid: one?.pid,
      roleName: one?.roleName,
      roleHeadIcon: one?.roleHeadIcon,
      receiveUserId: other?.userId,
      receiveUserRoleId: other?.userRoleId,
      receivePid: other?.pid,
      receiveRoleName: other?.roleName,
      receiveRoleHeadIcon: other?.roleHeadIcon,
    }
  })
}

export const countBonds = (database: Database, userRoleId: string, which = IN_FORCE) =>
  database.one<{ total: number }>(`select count(*) as total from bonds where ${OF_ROLE} and ${which}`, userRoleId)!
    .total

/** The strongest first. */
export const bondsOf = (database: Database, userRoleId: string, limit: number, offset: number, which = IN_FORCE) =>
  bondRecords(
    database,
    selectBonds(
      database,
      `where ${OF_ROLE} and ${which} order by bonds.bondValue desc, bonds.id limit ?2 offset ?3`,
      ...[userRoleId, limit, offset],
    ),
  ).map((bond, index) => ({ ...bond, rankNo: offset + index + 1 }))
