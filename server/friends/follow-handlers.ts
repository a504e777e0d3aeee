import { followRows } from '@/api/operations/follows'
import { text } from '../arguments'
import { answer, Refusal } from '../handler'
import { userRoleRow } from '../roles/user-roles'
import { count } from '../tasks/progress'
import { checkNotShielded } from './shields'

export const follows = answer(followRows, {
  userRoleFollow({ toUserRoleId }, call) {
    const { database, roleId } = call
    const target = userRoleRow(database, text(toUserRoleId))
    if (!target || target.isHide) throw new Refusal('该角色不存在')
    if (target.id === roleId) throw new Refusal('不能关注自己')
    checkNotShielded(database, roleId, target.id, '关注')
    database.run('insert or ignore into follows values (?, ?, ?)', roleId, target.id, Date.now())
    count(call, roleId, 'follow', target.id)
  },

  cancelFollow: ({ toUserRoleId }, { database, roleId }) =>
    void database.run('delete from follows where fromUserRoleId = ? and toUserRoleId = ?', roleId, text(toUserRoleId)),
})
