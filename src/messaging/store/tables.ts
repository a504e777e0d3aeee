/**
 * The tables that every signed-in user has in the local database, each named by its table name followed by the
 * user's id. This description feeds creation, upgrades, inserts and the row types. Devices in use hold these tables:
 * columns are only ever added, at the end of the physical table. Times are in seconds.
 */
type ColumnType = 'TEXT' | 'INTEGER' | 'INTEGER DEFAULT 0' | 'TEXT PRIMARY KEY unique'

const id = { id: 'TEXT PRIMARY KEY unique' } as const
const text = <const Names extends string[]>(...names: Names) =>
  Object.fromEntries(names.map(name => [name, 'TEXT'])) as { [Name in Names[number]]: 'TEXT' }
const int = <const Names extends string[]>(...names: Names) =>
  Object.fromEntries(names.map(name => [name, 'INTEGER'])) as { [Name in Names[number]]: 'INTEGER' }
const flag = <const Names extends string[]>(...names: Names) =>
  Object.fromEntries(names.map(name => [name, 'INTEGER DEFAULT 0'])) as { [Name in Names[number]]: 'INTEGER DEFAULT 0' }

/** One row a pair of roles that chat one to one; `id` is their `genR2RSid`. */
const conversation = {
  ...id,
  ...text('conversationID', 'conversationType'),
  ...text('meUserHeadIcon', 'meUserNum', 'meUserRoleId', 'meUserRoleName', 'mePid'),
  ...text('peerUserHeadIcon', 'peerUserNum', 'peerUserRoleId', 'peerUserRoleName', 'peerPid'),
  ...int('lastTime'),
  ...text('lastText'),
  ...int('lastReadTime'),
  /** The user has read the messages up to this sequence. */
  ...text('lastReadSequence'),
  /** The user has deleted the messages up to this sequence. */
  ...int('clearedSequence'),
  /** The user has marked it unread: stays so until it is opened. */
  ...flag('isMarkedUnread'),
  /** `isMyRevoke` 1: the peer revoked the last message, 0: I did. In group rows it is the other way round. */
  ...int('unread', 'isRevoke', 'isMyRevoke'),
  ...flag('friendRelationStatus', 'helloSource', 'isMuted'),
  ...int('istop', 'isdel', 'iserr'),
}

/** One row a one-to-one message; `id` is conversationID-sequence-time-random, `roleSessionId` the conversation's `id`. */
const message = {
  ...id,
  ...text('conversationID', 'conversationType', 'msgFrom', 'msgTo', 'flow', 'status', 'timType', 'sequence', 'random'),
  ...int('time'),
  ...text('roleSessionId', 'fromRoleType', 'imMsgZovType'),
  ...text('fromUserHeadIcon', 'fromUserNum', 'fromUserRoleId', 'fromUserRoleName', 'fromPid'),
  ...text('toUserHeadIcon', 'toUserNum', 'toUserRoleId', 'toUserRoleName', 'toPid'),
  ...text('extra'),
  ...flag('isRobot'),
  ...text('payloadText', 'payload'),
  /** 1 revoked, 2 revoked by the administrator. */
  ...int('isRevoke'),
  ...text('messagekey'),
  ...int('isdel', 'iserr', 'isRead'),
}

/** One row a group that one of the user's roles is in. */
const group = {
  ...id,
  ...text('name', 'avatar', 'introduction', 'notification', 'ownerID'),
  ...int('createTime'),
  ...text('lastInfoTime', 'selfInfo', 'lastTime', 'lastReadTime', 'lastSequence', 'fromAccount', 'messageForShow'),
  ...text('lastReadSequence'),
  ...int('clearedSequence'),
  ...flag('isMarkedUnread'),
  ...int('memberCount', 'maxMemberCount', 'muteAllMembers'),
  ...text('joinOption', 'inviteOption'),
  /** `isMyRevoke` 1: I revoked the last message, 0: another member did. In conversation rows it is the other way round. */
  ...int('unread', 'isRevoke', 'isMyRevoke'),
  ...text('isAdminRecall'),
  ...int('isdel', 'istop', 'iserr', 'autoCleanMsg'),
}

/** One row a member role of a stored group. */
const groupmember = {
  ...id,
  ...text(
    'groupid',
    'userroleid',
    'userrolename',
    'userpid',
    'usernum',
    'userid',
    'nick',
    'role',
    'joinTime',
    'nameCard',
  ),
  ...int('muteUntil'),
  ...text('avatar'),
  ...int('isselect'),
}

const groupmessage = {
  ...id,
  ...text('conversationID', 'conversationType', 'msgFrom', 'msgTo', 'flow', 'status', 'timType', 'sequence', 'random'),
  ...int('time'),
  ...text('groupid', 'fromRoleType', 'imMsgZovType'),
  ...text('fromUserHeadIcon', 'fromUserNum', 'fromUserRoleId', 'fromUserRoleName', 'fromPid'),
  ...text('extra', 'aitestr', 'payloadText', 'payload'),
  ...int('isRevoke'),
  ...text('messagekey', 'isAdminRecall'),
  ...flag('isRobot'),
  ...int('isdel', 'iserr', 'isRead'),
}

/** The back end's friend relations, stored as they come. */
const friend = {
  ...id,
  ...text('createdAt', 'updatedAt', 'userIdA'),
  ...int('userNumA'),
  ...text('pidA', 'userRoleIdA', 'roleIdA', 'roleNameA', 'roleHeadIconA', 'userIdB'),
  ...int('userNumB'),
  ...text('pidB', 'userRoleIdB', 'roleIdB', 'roleNameB', 'roleHeadIconB', 'roleNameBRemark', 'roleNameARemark'),
  ...int('status'),
  ...text('initiatorUserId'),
  ...int('isFollow', 'addSource'),
  ...text('addWording'),
}

/**
 * One row a conversation or group of which the device lacks messages: those with sequences from `first` up to the one
 * before `before`. `unread`: how many of them are unread, with older ones that a new device does not get.
 */
const missing = { ...id, ...text('conversationID'), ...int('first', 'before', 'unread') }

/** One row a message that the user has written and the service does not have; `chat` is its role pair's id or its group's. */
const unsent = { ...id, ...text('chat', 'saved') }

/** One row a text that the user is writing, by where: see `drafts.ts`. Tables named "unsent…" outlive a damaged file. */
const unsentdraft = { ...id, ...text('requestId', 'content') }

/** One row a piece of work that the back end and then a message have part in (`deeds/`), until both have done it. */
const unsentdeed = { ...id, ...text('saved') }

/** What has become of the offer behind a card, by its kind and id; `told` is the JSON of what `card-states.ts` keeps. */
const cardstate = { ...id, ...text('told') }

/** How far the device has come, in what `positions.ts` names. */
const progress = { ...id, ...int('number') }

export const tables = {
  conversation,
  message,
  group,
  groupmember,
  groupmessage,
  friend,
  missing,
  unsent,
  unsentdraft,
  unsentdeed,
  cardstate,
  progress,
} satisfies Record<string, Record<string, ColumnType>>

export type TableName = keyof typeof tables

/** A stored row: SQLite keeps ids and sequences as text; numbers may come back as either. */
export type Row<Name extends TableName> = {
  [Column in keyof (typeof tables)[Name]]: (typeof tables)[Name][Column] extends `INTEGER${string}` ? number : string
}

export type ConversationRow = Row<'conversation'>
export type MessageRow = Row<'message'>
export type GroupRow = Row<'group'>
export type GroupMemberRow = Row<'groupmember'>
export type GroupMessageRow = Row<'groupmessage'>
export type FriendRow = Row<'friend'>
