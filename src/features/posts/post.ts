import type { Post } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { DeletionStatus } from '@/base/enums'
import { sameId } from '@/base/ids'
import { useUserStore } from '@/stores/user'
import { useUserRoleListStore } from '@/stores/user-role-list'

/** The collection that the post belongs to, as its page opens. Lists name its fields in two ways. */
export function collectionOf({ postListId, listId, lsitTitle, listTitle, listDesc, num, userRole }: Post) {
  const id = postListId || listId
  const title = lsitTitle || listTitle
  if (!id || !title) return null
  return { collectionstr: { id, title, desc: listDesc ?? '', num: num ?? 0 }, userRoleId: userRole.id }
}

/** Also of one that is kept on the device alone. */
export const authorIdOf = ({ __authorId, userRole }: Post) => __authorId ?? userRole.id
export const isBy = (roleId: string) => (post: Post) => sameId(authorIdOf(post), roleId)

/** What stands in place of a role's posts: the user may have chosen to see none. */
export const wordsForNone = (roleId: string, usual = '') =>
  useUserStore().isUnwanted(roleId) ? '你选择了不看TA的作品' : usual

/** Of whichever role of the user, as far as the app knows them all. */
export const isOwnPost = ({ userRole: { id } }: Pick<Post, 'userRole'>) =>
  [useUserStore().userRole.id, ...useUserRoleListStore().userRoleIds].some(own => sameId(id, own))

/** How an author is named, with the user's own name for them. Who has left the app has no name any more. */
export function authorView(role: Partial<UserRole> & { id: string }) {
  const isGone = useUserStore().getUserAvatarInfo(role.id)?.deletionStatus === DeletionStatus.DELETING_DONE
  const remark = role.roleNameRemark || role.userRoleNameRemark || role.roleNameBRemark
  const name = remark ? `${role.roleName}（${remark}）` : (role.roleName ?? '')
  return { isGone, name: isGone ? '该用户已经注销' : name }
}

const MANY = 10_000

/** Beside an icon: nothing for none, "12.8万" for many. */
export const shownCount = (count = 0) => (count < MANY ? count || '' : `${Math.floor(count / (MANY / 10)) / 10}万`)
