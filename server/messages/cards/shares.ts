import type { CustomMessageType as Kind } from '@/base/enums'
import { text } from '../../arguments'
import { selectGroups } from '../../groups/groups'
import { visiblePost } from '../../posts/detail'
import { posts } from '../../posts/posts'
import { userRoleRow } from '../../roles/user-roles'
import type { Card } from '../card'

/** What a card has room for. */
const BEGINNING = 100

export const sharedPost: Card<typeof Kind.POST_MESSAGE> = {
  between: 'anybody',
  tell({ id }, { userID, role }, database) {
    const known = visiblePost(database, { userId: userID, roleId: role }, id)
    const { content, video, videoImg, imgs, userRole } = posts(database, role, 'where id = ?', known.id)[0]!
    const { roleHeadIcon, roleName } = userRole
    return {
      id: known.id,
      content: content.slice(0, BEGINNING),
      video,
      videoImg,
      imgs,
      userRole: { roleHeadIcon, roleName },
    }
  },
  once: null,
  state: null,
}

export const contactCard: Card<typeof Kind.RECOMMEND_CONTACT_CARD> = {
  between: 'anybody',
  tell({ userRoleId, groupId }, _, database) {
    if (text(groupId)) {
      const [group] = selectGroups(database, 'id = ?', text(groupId))
      const { id, groupName, groupDesc: groupIntroduction, groupHead: groupAvatar } = group ?? {}
      return id ? { groupId: id, groupName, groupIntroduction, groupAvatar } : undefined
    }
    const role = userRoleRow(database, text(userRoleId))
    if (!role || role.isHide) return undefined
    return { userRoleId: role.id, userRoleName: role.name, pid: role.pid, userHeadIcon: role.roleHeadIcon }
  },
  once: null,
  state: null,
}
