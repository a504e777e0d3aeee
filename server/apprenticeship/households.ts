/*
 * Reads from the database how two roles stand as master and disciple. One part gathers a master
 * with the disciples still bound to it; the other lets `obstacle` judge a pair of roles twice,
 * once with each of them as the master, and turns the verdicts into flags.
 */
import type { ApprenticeOptions, MasterHousehold } from '@/api/records/apprenticeship'
import { flag } from '../arguments'
import type { Database } from '../database'
import { userRoleRow } from '../roles/user-roles'
import { disciplesOf, masterInfo } from './apprenticeships'
import { masterOf, obstacle, seatsOf } from './rules'

/** A master with its disciples, as homes show them. */
export function household(database: Database, masterId = ''): MasterHousehold | null {
  const master = userRoleRow(database, masterId)
  if (!master) return null
  const discipleList = disciplesOf(database, masterId)
    .filter(({ apprenticeship }) => !apprenticeship.endedAt)
    .map(({ disciple }) => disciple)
  // The total never falls below the used count: at level 5 there are 2 + 1 = 3 seats, but four
  // disciples still show as 4 of 4.
  return {
    masterInfo: {
      ...masterInfo(database, master),
      usedDiscipleCount: discipleList.length,
      totalDiscipleCount: Math.max(seatsOf(master), discipleList.length),
    },
    discipleList,
  }
}

/** What a role may become to another. */
export function options(database: Database, roleId: string | undefined, otherId: string): ApprenticeOptions {
  if (!roleId) return { isCanDiscipleHim: 0, isCanMasterHim: 0, isMyMaster: 0, canNotDiscipleHimReasonCode: 0 }
  const [me, other] = [userRoleRow(database, roleId)!, userRoleRow(database, otherId)]
  const isMyMaster = masterOf(database, roleId) === otherId
  // `other` stands as master and the viewer as disciple; the call below swaps them. Without
  // `other` both flags and the code stay 0.
  const inTheWay = other && obstacle(database, other, me)
  return {
    isCanDiscipleHim: flag(Boolean(other && !inTheWay)),
    isCanMasterHim: flag(Boolean(other && !obstacle(database, me, other))),
    isMyMaster: flag(isMyMaster),
    canNotDiscipleHimReasonCode: isMyMaster ? 0 : (inTheWay?.code ?? 0),
  }
}
