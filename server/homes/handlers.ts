/*
 * Answers for a role's home: the profile that a visitor or the owner sees, and the topics that a
 * role keeps about itself. A profile request first settles whether the role exists and may be
 * seen, then counts the visit and gathers the fields, with blank or 0 in those meant for the
 * owner. The topic handlers work on the calling role and take no role id from the arguments.
 */
import { userRoleRows } from '@/api/operations/user-roles'
import { ResultCode } from '@/base/enums'
import { topicName } from '@/base/topic-name'
import { text, whole } from '../arguments'
import { countNewFans, followState } from '../friends/follows'
import { answer, Refusal } from '../handler'
import { waitingAvatar } from '../roles/avatar-reviews'
import { userRole } from '../roles/user-roles'
import { countView } from '../tasks/progress'
import { counts, preferences, profileOf } from './profile'

/**
 * The refusal in addTopicPreference spells this number out in its text, so the two must change
 * together.
 */
const MOST_PREFERENCES = 5
const LONGEST_TOPIC = 30

export const homes = answer(userRoleRows, {
  getRoleProfile({ userRoleId }, call) {
    const { database, caller } = call
    const [viewer = ''] = call.roleIds // newcomers look around before they play anybody
    const role = userRole(database, text(userRoleId))
    if (!role) throw new Refusal('该角色不存在')
    if (role.isHide && role.userId !== caller?.id)
      throw new Refusal('该角色已被隐藏', ResultCode.HIDDEN_ROLE, { userRoleDetail: role })
    // Comes after both refusals, so a failed look counts no view, and neither does the owner's
    // own.
    if (role.userId !== caller?.id) countView(call, 'viewHome', role.id)
    const userRoleDetail = {
      ...role,
      reviewHeadIcon: role.userId === caller?.id ? waitingAvatar(database, role.id) : '',
      followerUnreadCount: role.userId === caller?.id ? countNewFans(database, role.id) : 0,
      ...counts(database, role.id),
      ...followState(database, viewer, role.id),
    }
    return { userRoleDetail, ...profileOf(database, role.id) }
  },

  queryTopicPreferenceList: ({ type }, { database, roleId }) => preferences(database, roleId, whole(type, 1)),

  addTopicPreference({ topic, type }, { database, roleId }) {
    const name = topicName(text(topic, LONGEST_TOPIC))
    if (!name) throw new Refusal('请输入话题')
    const kind = whole(type, 1, 1, 2)
    const known = preferences(database, roleId, kind)
    // Checked before the limit: who has five topics and adds one of them again succeeds without a
    // change, while a sixth is refused.
    if (known.some(other => other.topic === name)) return
    if (known.length >= MOST_PREFERENCES) throw new Refusal('最多只能添加5个标签')
    database.insert('topicPreferences', { userRoleId: roleId, type: kind, topic: name, createdAt: Date.now() })
  },

  // Removing a topic that is not there deletes no row and still succeeds.
  removeTopicPreference: ({ topic, type }, { database, roleId }) =>
    void database.run(
      'delete from topicPreferences where userRoleId = ? and type = ? and topic = ?',
      roleId,
      whole(type, 1),
      text(topic),
    ),
})
