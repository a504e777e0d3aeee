/*
 * Seeds what has been said: a welcome for each account, groups with their members and talk, chats
 * between two roles, and open friend requests. Messages go through the messaging service as if
 * sent now, and are then spread back over time in the database. Crowded groups are filled only
 * after that, since their messages bring their own times. The seeded roles must exist before, as
 * they are looked up by name.
 */
import { DAY } from '@/base/durations'
import { CustomMessageType, FriendAddSource, FromRoleType, GroupPermissionType } from '@/base/enums'
import { betweenRoles, roleFields } from '../messages/between-roles'
import type { Database } from '../database'
import { askForFriendship } from '../friends/friend-requests'
import { requestToJoin } from '../groups/events'
import { addMember } from '../groups/members'
import { accountId, recordId } from '../ids'
import type { Messaging } from '../messaging/service'
import { notifyRoles } from '../messages/notices-between-roles'
import { userRoleRow } from '../roles/user-roles'
import type { World } from '../world'
import { accounts } from './accounts'
import { picture } from './catalogue'
import { chats, greetings } from './chats'
import { seedCrowd } from './crowd'
import { groups, type SeededGroup } from './groups'
import { seededRoleId } from './role-id'

type Parts = Pick<World, 'database' | 'messaging'>

/**
 * Spread into the custom data of chats and group talk, so both show their senders in character.
 */
const inCharacter = { fromRoleType: FromRoleType.SKIN_ON, extra: '{}' }

const roleNamed = (database: Database, name: string) => userRoleRow(database, seededRoleId(name))!

/** Who answers has read what came before: so only the last lines wait for the other one. */
function seedChats({ database, messaging }: Parts) {
  for (const [first, second, lines] of chats) {
    const roles = [first, second].map(name => roleNamed(database, name))
    for (const [index, text] of lines.entries()) {
      // The two take turns: even lines are from the first role, odd ones from the second.
      const [from, to] = index % 2 ? [roles[1]!, roles[0]!] : [roles[0]!, roles[1]!]
      const customData = { ...inCharacter, imMsgZovType: CustomMessageType.C2C_MESSAGE, ...betweenRoles(from, to) }
      // Reading comes before answering. With three lines the first role speaks last, having read
      // the second line, so just the third is unread, on the other side.
      messaging.markRead(from.userId, `C2C${to.userId}`)
      messaging.sendAs(from.userId, { userID: to.userId, text, customData })
    }
  }
}

function seedGroup({ database, messaging }: Parts, seeded: SeededGroup) {
  const { emblem, notice, rules, titles = [], members, admins = [], requests = [], lines } = seeded
  const createdAt = Date.now() - 20 * DAY
  // The first member is the owner, and so also the creator and the author of the notice.
  const owner = roleNamed(database, members[0]!)
  const groupHead = picture('planets', emblem)
  const { id, groupName, groupDesc, hasAssistant = false } = seeded
  const profile = { id, groupName, groupDesc, groupHead, hasAssistant, ...rules }
  database.insert('roleGroups', { ...profile, upperLimit: 2000, createdBy: owner.userId, createdAt })
  for (const [index, name] of members.entries()) {
    const { OWNER, ADMIN, MEMBER } = GroupPermissionType
    // The owner is settled by place before `admins` is looked at, so listing the first member
    // there changes nothing.
    const permission = !index ? OWNER : admins.includes(name) ? ADMIN : MEMBER
    addMember(database, id, seededRoleId(name), permission, createdAt)
  }
  for (const [index, title] of titles.entries()) {
    // Stages count from 1, so the first title belongs to stage 1.
    database.insert('groupTitles', { groupId: id, stage: index + 1, title })
  }
  for (const [asker, wording] of requests) requestToJoin(database, id, seededRoleId(asker), wording)
  // Comes before the lines are sent to this group. It also leaves a tip in the conversation, which
  // is why the crowd's messages start at sequence 2.
  messaging.createGroup({ groupID: id, name: groupName, avatar: groupHead, introduction: groupDesc }, owner.userId)
  if (notice) {
    const noticeId = recordId(`notice ${id}`)
    database.insert('groupNotices', { id: noticeId, groupId: id, userRoleId: owner.id, content: notice, createdAt })
  }
  for (const [speaker, text] of lines) {
    const role = roleNamed(database, speaker)
    // As in the chats, a speaker has read the talk so far; those who spoke earlier or not at all
    // keep unread lines.
    messaging.markRead(role.userId, `GROUP${id}`)
    messaging.sendAs(role.userId, {
      groupID: id,
      text,
      customData: { ...inCharacter, imMsgZovType: CustomMessageType.C2CGROUP_MESSAGE, ...roleFields('from', role) },
    })
  }
}

function seedRequests(parts: Parts) {
  for (const [asker, asked, addWording] of greetings) {
    const [from, to] = [seededRoleId(asker), seededRoleId(asked)]
    askForFriendship(parts.database, { from, to, addWording, addSource: FriendAddSource.MANUAL_SEARCH })
    // The request and the message about it are separate steps: the first records it, the second
    // tells the asked role, with the same wording.
    notifyRoles(parts, { from, to, kind: CustomMessageType.FRIEND_REQUEST, text: addWording })
  }
}

const welcome = (messaging: Messaging, userID: string) =>
  messaging.pushNotice({
    userID,
    text: '欢迎来到云栖屿！挑一个喜欢的角色，去认识第一位戏友吧。遇到问题，可以在“我的”里反馈给我们。',
    customData: { imMsgZovType: CustomMessageType.NOTICE_SYSTEM, extra: JSON.stringify({ title: '欢迎来到云栖屿' }) },
  })

/** Everything has been said at once: now it lies minutes apart, up to a moment ago. */
function spreadOverTime(database: Database) {
  // Time is in seconds. The newest message stays where it is; with 100 as the highest position,
  // the one at 40 moves back 60 × 360 seconds, which is six hours.
  const MINUTES = 6
  database.run(
    `update chatMessages
     set time = time - (select max(position) from chatMessages) * 60 * ${MINUTES} + position * 60 * ${MINUTES}`,
  )
}

export function seedConversations(parts: Parts) {
  for (const phone of Object.keys(accounts)) welcome(parts.messaging, accountId(phone))
  for (const group of groups) seedGroup(parts, group)
  seedChats(parts)
  seedRequests(parts)
  // Has to run once and before the crowd comes: ten thousand more positions would push these
  // messages back by some forty days.
  spreadOverTime(parts.database)
  for (const { id, isCrowded, members } of groups) {
    if (!isCrowded) continue
    seedCrowd(parts.database, id)
    // The crowd's calls are written past the service, so the group's named members are marked as
    // having read them here.
    for (const name of members) parts.messaging.markRead(roleNamed(parts.database, name).userId, `GROUP${id}`)
  }
}
