import type { Database } from '../database'
import { levelAt } from '../roles/levels'
import type { UserRoleRow } from '../roles/user-roles'

/** Who is to teach must have played for a while. */
const LEAST_LEVEL = 5
const MOST_SEATS = 6

/** Two to begin with, and one more with every fifth level. */
export const seatsOf = ({ experience }: Pick<UserRoleRow, 'experience'>) =>
  Math.min(MOST_SEATS, 2 + Math.floor(levelAt(experience) / 5))

export const masterOf = (database: Database, userRoleId: string) =>
  database.one<{ masterId: string }>(
    'select masterId from apprenticeships where discipleId = ? and endedAt is null',
    userRoleId,
  )?.masterId

export const countDisciples = (database: Database, masterId: string) =>
  database.one<{ total: number }>(
    'select count(*) as total from apprenticeships where masterId = ? and endedAt is null',
    masterId,
  )!.total

interface Rule<Roles extends UserRoleRow[] = [master: UserRoleRow, disciple: UserRoleRow]> {
  /** As a list of conditions names it. */
  name: string
  /** What who wants to become the disciple is told. */
  refusal: string
  /** By which the app knows it. */
  code?: number
  holds(database: Database, ...roles: Roles): boolean
}

/** What a role needs to take disciples, whoever they are. */
const masterRules: Rule<[master: UserRoleRow]>[] = [
  {
    name: `师父的角色等级达到${LEAST_LEVEL}级`,
    refusal: `对方的角色等级达到${LEAST_LEVEL}级后才能收徒`,
    holds: (_, master) => levelAt(master.experience) >= LEAST_LEVEL,
  },
  {
    name: '师父还有收徒名额',
    refusal: '对方徒弟已满，暂时不能拜TA为师噢~',
    code: 2004,
    holds: (database, master) => countDisciples(database, master.id) < seatsOf(master),
  },
]

/** What makes two roles master and disciple, in the order in which it is told. */
const rules: Rule[] = [
  {
    name: '双方是不同用户的角色',
    refusal: '不能拜自己的角色为师',
    holds: (_, master, disciple) => master.userId !== disciple.userId,
  },
  {
    name: '徒弟还没有师父',
    refusal: '你已经有师父了',
    holds: (database, _, disciple) => !masterOf(database, disciple.id),
  },
  {
    name: '师父不是徒弟的徒弟',
    refusal: 'TA是你的徒弟，不能拜TA为师',
    holds: (database, master, disciple) => masterOf(database, master.id) !== disciple.id,
  },
  ...masterRules,
]

export const masterConditions = (database: Database, master: UserRoleRow) =>
  masterRules.map(({ holds, ...rule }) => ({ ...rule, satisfied: holds(database, master) }))

export const apprenticeConditions = (database: Database, master: UserRoleRow, disciple: UserRoleRow) =>
  rules.map(({ holds, ...rule }) => ({ ...rule, satisfied: holds(database, master, disciple) }))

/** The first rule in the way, if there is one. */
export const obstacle = (database: Database, master: UserRoleRow, disciple: UserRoleRow) =>
  rules.find(({ holds }) => !holds(database, master, disciple))
