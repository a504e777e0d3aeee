/*
 * Keeps two lists for the calling role, shield and notView, in the one table blocks. The handlers
 * differ just in the kind they hand to list, add and remove, so a change in one of these three
 * affects both lists. getShieldStatus alone looks at both directions between two roles.
 */
import { shieldRows } from '@/api/operations/shield'
import { pageOf, text } from '../arguments'
import type { Call } from '../handler'
import { answer, Refusal } from '../handler'
import { shieldStatus } from './shields'
import { selectUserRoles, userRole, userRoleRecords, userRoleRow } from '../roles/user-roles'

/**
 * These words are stored in blocks.kind as they stand. The shield status asks for 'shield', so a
 * notView row doesn't count there.
 */
type Kind = 'shield' | 'notView'
interface Pair {
  targetUserRoleId?: unknown
}

function list(kind: Kind, args: { pageNum?: unknown; pageSize?: unknown; keyword?: unknown }, call: Call) {
  // The latest additions come first. The keyword may be part of a name but must be the whole pid.
  const rows = selectUserRoles(
    call.database,
    `join blocks on blocks.targetUserRoleId = userRoles.id
     where blocks.userRoleId = ? and kind = ? and (instr(name, ?) or pid = ?) order by blocks.createdAt desc`,
    call.roleId,
    kind,
    text(args.keyword),
    text(args.keyword),
  )
  const page = pageOf(userRoleRecords(call.database, rows), args)
  const myRoleName = userRole(call.database, call.roleId)?.roleName ?? ''
  return { ...page, dataList: page.dataList.map(role => ({ ...role, userRoleId: role.id, myRoleName })) }
}

function add(kind: Kind, { targetUserRoleId }: Pair, { database, roleId }: Call) {
  const target = text(targetUserRoleId)
  if (!userRoleRow(database, target)) throw new Refusal('该角色不存在')
  if (target === roleId) throw new Refusal('不能对自己进行此操作')
  // A row that would break a unique key is skipped without an error. The values go in by position,
  // so their order has to follow the table's columns.
  database.run('insert or ignore into blocks values (?, ?, ?, ?)', roleId, target, kind, Date.now())
}

/**
 * A role on both lists stays on the other one. Removing a role that isn't listed changes nothing
 * and is not refused.
 */
const remove = (kind: Kind, { targetUserRoleId }: Pair, { database, roleId }: Call) =>
  void database.run(
    'delete from blocks where userRoleId = ? and targetUserRoleId = ? and kind = ?',
    roleId,
    text(targetUserRoleId),
    kind,
  )

export const shield = answer(shieldRows, {
  getShieldList: (args, call) => list('shield', args, call),
  addShield: (args, call) => add('shield', args, call),
  removeShield: (args, call) => remove('shield', args, call),
  getNotViewList: (args, call) => list('notView', args, call),
  addNotView: (args, call) => add('notView', args, call),
  removeNotView: (args, call) => remove('notView', args, call),

  getShieldStatus: ({ targetUserRoleId }, { database, roleId }) =>
    shieldStatus(database, roleId, text(targetUserRoleId)),
})
