import { text } from './arguments'
import { Refusal, type Call } from './handler'

interface Where {
  /** Names the owner: an account, or a played role. */
  column?: string
  /** What the user is told when there is no such row, or another's. */
  missing?: string
}

/** A row that belongs to the caller or to one of its roles. `table` and `column` never come from outside. */
export function own<Row = any>(
  { database, account, checked }: Call,
  table: string,
  id: unknown,
  { column = 'userRoleId', missing = '该内容不存在' }: Where = {},
) {
  checked(id)
  const owners = /userRole/i.test(column) ? 'select id from userRoles where userId = ?2' : 'select ?2'
  const row = database.one<Row>(
    `select * from ${table} where id = ?1 and ${column} in (${owners})`,
    text(id),
    account.id,
  )
  if (!row) throw new Refusal(missing)
  return row
}
