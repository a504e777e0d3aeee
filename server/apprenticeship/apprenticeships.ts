/*
 * Keeps the rows that bind a disciple to a master and turns them into what clients are shown.
 * Ending a bond sets `endedAt` and `endedBy` but leaves the row, so that a disciple who returns
 * within sixty days finds it again; after that it no longer shows and is deleted at a new
 * beginning. Reading and beginning must therefore agree on the same span, which both take from
 * `KEPT`.
 */
import type { DiscipleInfo, MasterInfo } from '@/api/records/apprenticeship'
import { DAY } from '@/base/durations'
import type { Database } from '../database'
import { recordId } from '../ids'
import { levelAt } from '../roles/levels'
import { apprenticeSign } from '../items/items'
import { selectUserRoles, type UserRoleRow } from '../roles/user-roles'
import { masterValue } from './gains'

/** So long a disciple who has left finds everything again. */
const KEPT = 60 * DAY

export const OVER = '你们已经不是师徒了'

/**
 * Stored in `endedBy`, and also sent as the sub-situation when one side parts from the other.
 */
export const LEFT = 1
export const EXPELLED = 2

/**
 * A pair has at most one row, which lasts as long as `endedAt` is null.
 */
export interface Apprenticeship {
  id: string
  masterId: string
  discipleId: string
  itemId: string | null
  guardValue: number
  createdAt: number
  endedAt: number | null
  endedBy: typeof LEFT | typeof EXPELLED | null
}

/**
 * Means something only for one that has ended; a missing end counts as time 0.
 */
export const keptUntil = ({ endedAt }: Apprenticeship) => (endedAt ?? 0) + KEPT

export const masterInfo = (database: Database, master: UserRoleRow): MasterInfo => ({
  masterUserId: master.userId,
  masterUserRoleId: master.id,
  masterRoleName: master.name,
  masterRoleHeadIcon: master.roleHeadIcon,
  masterPid: master.pid,
  masterRoleLevel: levelAt(master.experience),
  masterValue: masterValue(database, master.id),
})

export const discipleInfo = (disciple: UserRoleRow): DiscipleInfo => ({
  discipleUserId: disciple.userId,
  discipleUserRoleId: disciple.id,
  discipleRoleName: disciple.name,
  discipleRoleHeadIcon: disciple.roleHeadIcon,
  disciplePid: disciple.pid,
  discipleRoleLevel: levelAt(disciple.experience),
})

/** Of the gift that the disciple has come with. */
export const pictureOf = (database: Database, { itemId }: Apprenticeship) => {
  // Without an item, or when its row can't be found, the picture is an empty text.
  const item = itemId && database.one<{ resource: string }>('select resource from items where id = ?', itemId)
  return item ? apprenticeSign(item) : ''
}

const places = ['大弟子', '二弟子', '三弟子', '四弟子', '五弟子', '六弟子']

/** The eldest first, then those who have left and may still come back. */
export function disciplesOf(database: Database, masterId: string) {
  // Fetches the roles in one query instead of one for each row. It takes in those whose time has
  // run out as well, so each row below finds its role in the map.
  const isDisciple = 'where userRoles.id in (select discipleId from apprenticeships where masterId = ?)'
  const roles = new Map(selectUserRoles(database, isDisciple, masterId).map(role => [role.id, role]))
  // For a lasting row the comparison with null gives null, which `ifnull` turns into true. Those
  // rows sort first, so the index is their rank: with two lasting and one gone, the orders are 1,
  // 2 and 3, and the third has no label.
  return database
    .all<Apprenticeship>(
      `select * from apprenticeships where masterId = ? and ifnull(endedAt > ?, true)
       order by endedAt is not null, createdAt, id`,
      ...[masterId, Date.now() - KEPT],
    )
    .map((apprenticeship, index) => ({
      apprenticeship,
      disciple: {
        ...discipleInfo(roles.get(apprenticeship.discipleId)!),
        guardValue: apprenticeship.guardValue,
        identityLabel: apprenticeship.endedAt ? '' : (places[index] ?? ''),
        apprenticeshipOrder: index + 1,
      },
    }))
}

/** Who comes back in time finds the old place and its worth. */
export function beginApprenticeship(database: Database, masterId: string, discipleId: string, itemId: string) {
  // One moment for both statements, so the deletion and the new row agree on what is still in
  // time.
  const createdAt = Date.now()
  // Must come before the insert. Otherwise the conflict clause would revive a row whose sixty days
  // are over, with its old guard value.
  database.run(
    'delete from apprenticeships where masterId = ? and discipleId = ? and endedAt <= ?',
    ...[masterId, discipleId, createdAt - KEPT],
  )
  // On a conflict the id, `createdAt` and `guardValue` stay as they were, and these hold the place
  // and its worth. Only the gift is new and the ending is wiped out.
  database.run(
    `insert into apprenticeships (id, masterId, discipleId, itemId, createdAt) values (?, ?, ?, ?, ?)
     on conflict (masterId, discipleId) do update set itemId = excluded.itemId, endedAt = null, endedBy = null`,
    ...[recordId(), masterId, discipleId, itemId, createdAt],
  )
}

/** The account is gone: its disciples may find another master, and its masters another disciple. */
export function endApprenticeshipsOf(database: Database, userId: string) {
  const ownRoles = 'select id from userRoles where userId = ?1'
  // The master's side is tested first, so if both roles belong to the account it counts as
  // expelled. Rows that have ended before keep their own date and reason.
  database.run(
    `update apprenticeships set endedAt = ?2, endedBy = iif(masterId in (${ownRoles}), ${EXPELLED}, ${LEFT})
     where endedAt is null and (masterId in (${ownRoles}) or discipleId in (${ownRoles}))`,
    ...[userId, Date.now()],
  )
}
