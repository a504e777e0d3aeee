import { commonApi, userApi } from '@/api'
import type { Post } from '@/api/records/post'
import { sameId } from '@/base/ids'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { database } from '@/messaging/store/database'
import { useUserStore } from '@/stores/user'
import { chooseFriendRole } from './choose-role'

/**
 * Among friends one acts as the role that the author is a friend of. This makes it the current one, and asks where there
 * are several; a like asks only when the current role is none of them. False: the user has not chosen.
 */
export async function actAsFriend({ userRole: author }: Pick<Post, 'userRole'>, action: 'like' | 'comment') {
  const here = pages.here()
  const { items } = await database.queryItems({
    tableName: database.t_friend,
    where: 'userRoleIdB = ?',
    args: [author.id],
  })
  if (!items.length) {
    toast('你和当前角色已不是好友关系')
    return true
  }
  const isCurrent = items.some(({ userRoleIdA }) => sameId(userRoleIdA, useUserStore().userRole.id))
  if (isCurrent && (items.length === 1 || action === 'like')) return true
  if (items.length > 1) {
    const isChosen = await chooseFriendRole({ matchlist: items, roleName: author.roleName }, here)
    if (!isChosen && action === 'comment') toast('未选择该好友角色无法互动')
    return isChosen
  }
  await userApi.selectRole({ roleId: items[0]!.roleIdA })
  await commonApi.syncUserInfoAggregate()
  return true
}
