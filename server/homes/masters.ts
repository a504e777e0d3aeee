/*
 * Works out who teaches whom: a role's master, the household of a master, and what two roles may
 * still become to each other. Everything is read at the time of the call and nothing is written.
 * The options build on the other two functions, since the household tells how many seats are taken
 * and the lookup of a master tells who is bound already.
 */
import type { ApprenticeOptions, DiscipleInfo, MasterHousehold } from '@/api/records/apprenticeship'
import type { Database } from '../database'
import { levelAt } from '../roles/levels'
import { userRoleRow } from '../roles/user-roles'

const NO_SEAT = 2004
/**
 * Reached at level 20, as 2 + 20 / 5 = 6. Level 4 still has 2 seats, level 5 has 3.
 */
const MOST_SEATS = 6
/** Who is to teach must have played for a while. */
const LEAST_LEVEL = 5

/** Two to begin with, and one more with every fifth level. */
const seatsAt = (level: number) => Math.min(MOST_SEATS, 2 + Math.floor(level / 5))

/**
 * Gives undefined for a role without a master, so the result can be used as a condition.
 */
export const masterOf = (database: Database, userRoleId: string) =>
  database.one<{ masterId: string }>('select masterId from apprenticeships where discipleId = ?', userRoleId)?.masterId

/**
 * Null means that there is no such role. A role without disciples still has a household, with an
 * empty list.
 */
export function household(database: Database, masterId = ''): MasterHousehold | null {
  const master = userRoleRow(database, masterId)
  if (!master) return null
  const discipleList = database.all<DiscipleInfo>(
    `select userId as discipleUserId, userRoles.id as discipleUserRoleId, name as discipleRoleName,
       roleHeadIcon as discipleRoleHeadIcon, pid as disciplePid, 0 as discipleRoleLevel
     from apprenticeships join userRoles on userRoles.id = discipleId join roles on roles.id = roleId
     where masterId = ? order by apprenticeships.createdAt`,
    masterId,
  )
  const level = levelAt(master.experience)
  // Counts the gifts of present disciples only. Two gifts of friendship 10 and one of 5 make 25,
  // and a sum over no rows is null, hence the ifnull.
  const masterValue = database.one<{ total: number }>(
    `select ifnull(sum(giftCount * friendship), 0) as total from giftLogs join gifts on gifts.id = giftId
     where userRoleIdTo = ?1 and userRoleIdFrom in (select discipleId from apprenticeships where masterId = ?1)`,
    masterId,
  )!.total
  // The total never falls below the disciples there are: at level 10 there are 4 seats, but a
  // master with 5 disciples shows 5 of 5.
  return {
    masterInfo: {
      masterUserId: master.userId,
      masterUserRoleId: master.id,
      masterRoleName: master.name,
      masterRoleHeadIcon: master.roleHeadIcon,
      masterPid: master.pid,
      masterRoleLevel: level,
      masterValue,
      usedDiscipleCount: discipleList.length,
      totalDiscipleCount: Math.max(seatsAt(level), discipleList.length),
    },
    discipleList,
  }
}

/** What the caller's role may become to another. */
export function apprenticeOptions(
  database: Database,
  userId: string,
  roleId: string,
  otherId: string,
): ApprenticeOptions {
  const [me, other] = [userRoleRow(database, roleId), userRoleRow(database, otherId)]
  const isMyMaster = masterOf(database, roleId) === otherId
  const seats = household(database, otherId)?.masterInfo
  const isFull = Boolean(seats && seats.usedDiscipleCount >= seats.totalDiscipleCount)
  // Two roles of one account cannot teach each other, nor can two who are master and disciple
  // already, in either direction.
  const areStrangers = other?.userId !== userId && !isMyMaster && masterOf(database, otherId) !== roleId
  const mayTeach = (role = me) => Boolean(role && levelAt(role.experience) >= LEAST_LEVEL)
  // In both directions the one who learns must have no master and the one who teaches needs the
  // level. mayTeach without an argument asks about the caller's own role.
  return {
    isCanDiscipleHim: areStrangers && !masterOf(database, roleId) && !isFull && mayTeach(other) ? 1 : 0,
    isCanMasterHim: areStrangers && !masterOf(database, otherId) && mayTeach() ? 1 : 0,
    isMyMaster: isMyMaster ? 1 : 0,
    canNotDiscipleHimReasonCode: isFull && !isMyMaster ? NO_SEAT : 0,
  }
}
