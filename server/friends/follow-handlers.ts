import { followRows } from '@/api/operations/follows'
import type { Follow } from '@/api/records/role'
import { flag, pageRange, text } from '../arguments'
import { answer, Refusal, type Call } from '../handler'
import { userRoleRow } from '../roles/user-roles'
import { countBetween } from '../tasks/progress'
import { countNewFans, followState } from './follows'
import { checkNotShielded } from './shields'

type Page = Partial<Record<'pageNum' | 'pageSize' | 'userRoleId' | 'keywords', unknown>>

const isFan = 'exists (select 1 from follows where fromUserRoleId = other and toUserRoleId = ?1)'

/** `from`: the relations of a role and the `other` one in each, the latest first. */
const related =
  (from: string, condition = 'true') =>
  ({ userRoleId, keywords, ...page }: Page, { database, account }: Call) => {
    const owner = text(userRoleId)
    const { pageNum, pageSize, offset } = pageRange(page)
    const isOwn = userRoleRow(database, owner)?.userId === account.id
    const rows = `from (${from}) as relations join userRoles on userRoles.id = other
      join roles on roles.id = roleId
      where ${condition} and not isHide and instr(lower(roles.name), lower(?2)) > 0`
    const words = text(keywords, 50)
    const { totalNum } = database.one<{ totalNum: number }>(`select count(*) as totalNum ${rows}`, owner, words)!
    const found = database.all<{ userRoleId: string; roleName: string; isNew: number } & Omit<Follow, 'isNew'>>(
      `select userRoles.id as userRoleId, roles.name as roleName, roleHeadIcon, pid, relations.seenAt is null as isNew
       ${rows} order by relations.createdAt desc, other limit ?3 offset ?4`,
      ...[owner, words, pageSize, offset],
    )
    const dataList = found.map(row => ({
      ...row,
      ...followState(database, owner, row.userRoleId),
      isNew: flag(isOwn && row.isNew),
    }))
    return { dataList, pageNum, totalNum, hasMore: flag(totalNum > offset + pageSize) }
  }

const fans = 'select fromUserRoleId as other, createdAt, seenAt from follows where toUserRoleId = ?1'
const followed = 'select toUserRoleId as other, createdAt, createdAt as seenAt from follows where fromUserRoleId = ?1'

export const follows = answer(followRows, {
  userRoleFollow({ toUserRoleId }, call) {
    const { database, roleId } = call
    const target = userRoleRow(database, text(toUserRoleId))
    if (!target || target.isHide) throw new Refusal('该角色不存在')
    if (target.id === roleId) throw new Refusal('不能关注自己')
    checkNotShielded(database, roleId, target.id, '关注')
    database.run(
      'insert or ignore into follows (fromUserRoleId, toUserRoleId, createdAt) values (?, ?, ?)',
      ...[roleId, target.id, Date.now()],
    )
    countBetween(call, roleId, target.id, 'follow', target.id)
  },

  cancelFollow: ({ toUserRoleId }, { database, roleId }) =>
    void database.run('delete from follows where fromUserRoleId = ? and toUserRoleId = ?', roleId, text(toUserRoleId)),

  fanList: related(fans),
  followList: related(followed),
  mutualList: related(followed, isFan),

  countFanUnread: (_, { database, roleId }) => countNewFans(database, roleId),
  fanRead: (_, { database, roleId }) =>
    void database.run('update follows set seenAt = ? where toUserRoleId = ? and seenAt is null', Date.now(), roleId),
  removeFan: ({ fromUserRoleId }, { database, roleId }) =>
    void database.run(
      'delete from follows where fromUserRoleId = ? and toUserRoleId = ?',
      text(fromUserRoleId),
      roleId,
    ),
})
