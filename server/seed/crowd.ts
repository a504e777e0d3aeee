/*
 * Brings a group up to a fixed number of members with invented guests and writes a long run of
 * calls among them. Guests are computed in memory, several roles to an account, and passed to
 * SQLite as one JSON text that three inserts read: accounts, roles, memberships. The calls come
 * last, because their speakers are read back from the memberships.
 */
import { DAY } from '@/base/durations'
import { CustomMessageType, FromRoleType } from '@/base/enums'
import { groupConversation, seconds } from '../messaging/log'
import { Attention } from '../messaging/kinds'
import type { Database } from '../database'
import { accountId } from '../ids'
import { experienceFor } from '../roles/levels'
import { publicId, seededRoleId } from './role-id'

const MEMBERS = 2000
const MESSAGES = 10_000
const ROLES_AN_ACCOUNT = 4
/** In seconds. */
const BETWEEN_MESSAGES = 180

/** What is called across a crowded square, by nobody in particular. */
const calls = [
  '糖画还有吗？要一只鸟，会飞的那种。',
  '谁的灯笼挂在树上了？挂得挺好，别摘。',
  '有人对诗吗？我出上句：“今夜月如钩”。',
  '“钩起谁家旧衣裳”……对不起，我在晾衣服。',
  '求一个会下棋的，输了不掀桌。',
  '借过借过，汤洒了！',
  '刚到，请问这里是排队领名字的地方吗？',
  '不是，这里是排队看人排队的地方。',
  '我的剑鞘丢了，剑还在。捡到的请不要拔。',
  '今天的云，像一条吃撑了的鱼。',
  '有没有人想开一场雨天茶馆的戏？缺掌柜和一个欠债的。',
  '我来欠债！我最会欠债！',
  '那掌柜归我。先记账，三两。',
  '哪位掉了一句“我喜欢你”？风吹到我摊子上了。',
  '不是我的。……写得怎么样？',
  '字丑，意思好。',
  '招一名配角：负责在第三幕推门进来，说“大人，不好了”。',
  '大人，不好了！',
  '第三幕还没到呢！',
  '我提前不好。',
  '天黑前散场，猫留下扫地。',
  '问一句，这里可以当坏人吗？',
  '可以，登记一下，坏人今天还剩两个名额。',
  '（抱着一筐橘子挤过去）让一让，让一让。',
  '橘子甜吗？',
  '你演一段饿了三天的，我就给你一个。',
  '饿了。真饿了。没演。',
  '给，两个。',
  '昨晚那场戏的结局我没看懂，他到底回来没有？',
  '回来了，但是他说他没走过。',
  '好，我又不懂了。',
]

/** Fills a group with guests, of whom nobody can sign in, and with what they have called for weeks. */
export function seedCrowd(database: Database, groupId: string) {
  const createdAt = Date.now() - 60 * DAY
  const characters = database.all<{ id: string }>('select id from roles order by id').map(({ id }) => id)
  // Counted before guests are added, so that known members and guests together make 2000.
  const known = database.one<{ count: number }>(
    'select count(*) as count from groupMembers where groupId = ?',
    groupId,
  )!.count
  // With 8 known members there are 1992 guests on 498 accounts. Guests 0, 498, 996 and 1494 then
  // share account 0, and the first 498 are the first roles of their accounts.
  const accounts = Math.ceil((MEMBERS - known) / ROLES_AN_ACCOUNT)
  // An account's roles are 11 characters apart, at offsets 0, 11, 22 and 33, which stay distinct
  // as long as there are more than 33 characters. Levels run from 1 to 45 and begin again.
  const guests = Array.from({ length: MEMBERS - known }, (_, index) => {
    const id = seededRoleId(`guest ${index}`)
    const account = index % accounts
    return {
      id,
      userId: accountId(`guest ${account}`),
      // Never twice the same one for an account.
      roleId: characters[(account + 11 * Math.floor(index / accounts)) % characters.length]!,
      pid: publicId(id),
      userNum: 100 + index,
      experience: experienceFor(1 + (index % 45)),
    }
  })
  const list = JSON.stringify(guests)
  // `key` is the index in the JSON array. Keys below the number of accounts cover each account
  // once, and that role becomes its current one.
  database.run(
    `insert into accounts (id, currentRoleId, newbieRewardAt, createdAt)
     select value ->> 'userId', value ->> 'id', ?2, ?2 from json_each(?1) where key < ?3`,
    list,
    createdAt,
    accounts,
  )
  database.run(
    `insert into userRoles (id, userId, roleId, pid, userNum, experience, roleHeadIcon, playedAt, createdAt)
     select value ->> 'id', value ->> 'userId', roles.id, value ->> 'pid', value ->> 'userNum', value ->> 'experience',
       headIcon, ?2, ?2
     from json_each(?1) join roles on roles.id = value ->> 'roleId'`,
    list,
    createdAt,
  )
  // The same test sets `isSelect`, so it is 1 for the role that is current in the account and 0
  // for its others.
  database.run(
    `insert into groupMembers (groupId, userRoleId, isSelect, joinedAt)
     select ?2, value ->> 'id', key < ?4, ?3 from json_each(?1)`,
    list,
    groupId,
    createdAt,
    accounts,
  )
  seedCalls(database, groupId)
}

/** Written at once: through the messaging service each would be told to every member. */
function seedCalls(database: Database, groupId: string) {
  // Named members speak too, not just guests. Their custom data is built once here and reused for
  // each of their calls; the fixed order makes the choice of speakers repeatable.
  const speakers = database.all<{ userId: string; customData: string }>(
    `select userId, json_object('fromRoleType', ${FromRoleType.SKIN_ON},
       'imMsgZovType', ${CustomMessageType.C2CGROUP_MESSAGE}, 'extra', '{}', 'fromUserRoleId', userRoles.id,
       'fromUserRoleName', name, 'fromPid', pid, 'fromUserNum', userNum, 'fromUserHeadIcon', roleHeadIcon) as customData
     from groupMembers join userRoles on userRoles.id = userRoleId join roles on roles.id = roleId
     where groupId = ? order by userRoles.id`,
    groupId,
  )
  const lines = calls.map(text => JSON.stringify({ text }))
  // The first call lies almost 21 days back and the last one 360 seconds, so none is in the future
  // and all come after the guests joined 60 days ago.
  const start = seconds() - (MESSAGES + 1) * BETWEEN_MESSAGES
  for (let n = 0; n < MESSAGES; n++) {
    // 37 and 2000 share no factor, so in a full group everybody has a turn before somebody speaks
    // again, five calls each. The texts go round in their written order instead, because many
    // answer the one before.
    const { userId, customData } = speakers[(n * 37) % speakers.length]!
    database.run(
      `insert into chatMessages
         (conversation, sequence, random, time, id, sender, receiver, session, type, payload, customData, attention, fromServer)
       values (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?7, 'TIMTextElem', ?8, ?9, ${Attention.UNREAD}, 0)`,
      groupConversation(groupId),
      n + 2, // behind the tip of the group's creation
      n * 7919,
      start + n * BETWEEN_MESSAGES,
      `call-${n}`,
      userId,
      groupId,
      lines[n % lines.length],
      customData,
    )
  }
}
