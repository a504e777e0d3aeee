import { chatApi } from '@/api'
import type { GroupInfo, GroupMember } from '@/api/records/group'
import { sameId } from '@/base/ids'
import { toSeconds } from '@/base/to-seconds'
import type { Step } from '@/host/database'
import { events } from '@/host/events'
import type { ChatMessage } from '@/messages/message'
import { groupMemberId } from '../store/group-members'
import { insertStep, list, listOf, updateStep } from '../store/steps'
import type { GroupMemberRow, GroupRow } from '../store/tables'
import { unreadSteps } from '../store/unread'
import { signedInAccount, type Account } from './account'
import { groupMessageSteps, isIncomingNewer, lastGroupColumns, readGroupMessages } from './group-messages'
import { FormatError } from './group-pages'

/** Seconds. A stored time up to this one was never set; for `muteUntil` it means not muted. */
export const UNSET_TIME_THRESHOLD = 31507200

const roles: Record<number, string> = { 0: '', 1: 'Admin' }

/** The back end's member entries of one group as rows. What only the device knows stays. */
export const groupMemberRowsFromSnapshot = (entries: GroupMember[], stored: GroupMemberRow[]) =>
  entries.map(({ groupId, groupUser, isSelect, permissionType, shutupEndTime }) => ({
    id: groupMemberId(groupId, groupUser.id),
    groupid: groupId,
    userroleid: groupUser.id,
    userrolename: groupUser.roleName,
    userpid: groupUser.pid,
    usernum: groupUser.userNum,
    userid: groupUser.userId,
    avatar: groupUser.roleHeadIcon,
    isselect: isSelect,
    role: roles[permissionType] ?? 'Owner',
    joinTime: stored.find(row => sameId(row.userroleid, groupUser.id))?.joinTime ?? '',
    muteUntil: shutupEndTime ? toSeconds(shutupEndTime) : 1,
  }))

interface Stored {
  group?: GroupRow
  members: GroupMemberRow[]
}

/** From when on messages count as unread: the last reading on any device or, before the first, the joining. */
function readTime({ group, members }: Stored, entry: GroupInfo) {
  const lastRead = Math.max(Number(group?.lastReadTime) || 0, Number(entry.lastReadTime) || 0)
  if (lastRead > UNSET_TIME_THRESHOLD) return lastRead
  const joined = members.map(member => Number(member.joinTime)).filter(time => time > 0)
  return joined.length ? Math.max(lastRead, Math.min(...joined)) : lastRead
}

function memberSteps({ tables, userId }: Account, groupId: string, members: GroupMember[], stored: Stored): Step[] {
  if (!members.length) return []
  const acting = members.find(member => Number(member.isSelect) === 1)
  return [
    insertStep(tables, 'groupmember', groupMemberRowsFromSnapshot(members, stored.members), 'replace'),
    ...(acting
      ? [
          updateStep(tables, 'groupmember', { isselect: 0 }, 'groupid = ? and userid = ? and userroleid != ?', [
            ...[groupId, userId, acting.groupUser.id],
          ]),
        ]
      : []),
  ]
}

const isNewLast = (last: ChatMessage, group: GroupRow | undefined) =>
  isIncomingNewer({
    incomingSequence: last.sequence,
    localSequence: group?.lastSequence,
    incomingTime: last.time,
    localTime: group?.lastTime,
    isNewConversation: !group,
  })

/** Everything that one group entry changes. Whether its old messages are cleaned may be unknown. */
function groupSteps(account: Account, entry: GroupInfo, stored: Stored, isCleaned?: boolean): Step[] {
  const { tables, userId } = account
  const id = String(entry.id)
  if (!Array.isArray(entry.myGroupMember)) {
    const context = { hasField: 'myGroupMember' in entry, type: typeof entry.myGroupMember }
    throw new FormatError(`群角色快照格式错误：群 ${id} 的 myGroupMember 必须是数组`, id, context)
  }
  const messages = readGroupMessages(entry.msgVos?.dataList ?? [], userId)
  const last = readGroupMessages(entry.lastImGroupMsg ? [entry.lastImGroupMsg] : [], userId)[0] ?? messages.at(-1)
  const read = readTime(stored, entry)
  const isNew = last && isNewLast(last, stored.group)
  const added = {
    id,
    unread: 0,
    lastSequence: 0,
    autoCleanMsg: 0,
    selfInfo: entry.myGroupMember[0]?.notifyLevel ?? 0,
    isRevoke: 0,
    isMyRevoke: 0,
    isdel: 0,
    istop: 0,
  }
  const profile = {
    name: entry.groupName,
    avatar: entry.groupHead,
    introduction: entry.groupDesc,
    memberCount: entry.existLimit,
    maxMemberCount: entry.upperLimit,
    muteAllMembers: entry.muteAllMember,
    ...(isCleaned !== undefined && { autoCleanMsg: isCleaned ? 1 : 0 }),
    lastReadTime: read || UNSET_TIME_THRESHOLD,
  }
  return [
    ...memberSteps(account, id, entry.myGroupMember, stored),
    ...groupMessageSteps(tables, messages),
    insertStep(tables, 'group', [added], 'ignore'),
    updateStep(tables, 'group', { ...profile, ...(isNew && lastGroupColumns(last)) }, 'id = ?', [id]),
    ...unreadSteps(tables, 'group', [id]),
  ]
}

/** Writes one page of groups, all or nothing. Groups that it does not list stay as they are. */
export async function saveGroups(account: Account, entries: GroupInfo[], cleanedGroupIds?: string[]) {
  const { tables } = account
  const ids = listOf(entries.map(entry => String(entry.id)))
  await tables.transaction(async tx => {
    const groups = await tx.query<GroupRow>(`select * from ${tables.table('group')} where id in (${list})`, [ids])
    const members = await tx.query<GroupMemberRow>(
      `select * from ${tables.table('groupmember')} where groupid in (${list})`,
      [ids],
    )
    await tx.batch(
      entries.flatMap(entry => {
        const stored = {
          group: groups.find(({ id }) => sameId(id, entry.id)),
          members: members.filter(({ groupid }) => sameId(groupid, entry.id)),
        }
        return groupSteps(account, entry, stored, cleanedGroupIds?.includes(String(entry.id)))
      }),
    )
  })
  events.emit('TIM_CONVERSATION_LIST_UPDATED')
}

/** What the back end says of the user's own roles in a group. One that it doesn't name has left. */
export async function saveOwnRoles(account: Account, groupId: string, members: GroupMember[]) {
  const { tables, userId } = account
  const own = 'groupid = ? and userid = ?'
  await tables.transaction(async tx => {
    const table = tables.table('groupmember')
    const stored = await tx.query<GroupMemberRow>(`select * from ${table} where ${own}`, [groupId, userId])
    await tx.batch([
      { sql: `delete from ${table} where ${own}`, bind: [groupId, userId] },
      ...memberSteps(account, groupId, members, { members: stored }),
    ])
  })
}

export async function syncOwnRoles(groupId: string) {
  const account = signedInAccount()
  const { data } = await account.answer(chatApi.getGroupMemberList({ groupId, isMe: 1, pageSize: 100 }))
  const members = data?.dataList ?? []
  await saveOwnRoles(account, groupId, members)
  return members
}

/** The groups whose old messages are cleaned every day: those with the app's assistant. Undefined when it can't be had. */
export const fetchCleanedGroupIds = () =>
  chatApi.queryUserGroupContainAdmin().then(
    ({ data }) => data?.dataList?.map(String),
    () => undefined,
  )

export async function syncgrouplistFromZovServer(
  entries: GroupInfo[],
  { adminGroupIds }: { adminGroupIds?: (string | number)[] } = {},
) {
  if (!entries.length) return
  const account = signedInAccount()
  const ids = adminGroupIds ? adminGroupIds.map(String) : await fetchCleanedGroupIds()
  await saveGroups(account, entries, ids)
}
