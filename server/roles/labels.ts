import type { RoleLabel } from '@/api/records/role'
import type { Database } from '../database'
import { recordId } from '../ids'
import type { UserRoleRow } from './user-roles'

/** The labels of these ids, in the order in which they were chosen. */
export const cardLabels = (database: Database, labelIds: string) =>
  database.all<RoleLabel>(
    'select cardLabels.id, label from json_each(?) join cardLabels on cardLabels.id = value order by key',
    labelIds,
  )

/** What a role says about itself in single words: on its card, or else beside its name. */
export function labelNames(database: Database, { id, tags }: Pick<UserRoleRow, 'id' | 'tags'>) {
  const card = database.one<{ labelIds: string }>('select labelIds from roleCards where userRoleId = ?', id)
  const labels = cardLabels(database, card?.labelIds ?? '[]').map(({ label }) => label)
  return labels.length ? labels : tags.split(',').filter(Boolean)
}

/** Percent: more for common labels and a common planet, and always the same for two roles. */
export function matchDegree(database: Database, one: UserRoleRow, other: UserRoleRow) {
  const own = new Set(labelNames(database, one))
  const common = labelNames(database, other).filter(label => own.has(label)).length
  const chance = parseInt(recordId([one.id, other.id].sort().join()).slice(0, 8), 16) % 20
  return Math.min(99, 60 + chance + common * 6 + (one.planetId === other.planetId ? 8 : 0))
}
