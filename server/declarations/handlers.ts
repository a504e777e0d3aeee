/*
 * Answers the operations that put up, list and take down declarations, for friends and for groups,
 * with the counts shown beside them. A handler checks the words and the right to act first, leaves
 * storing, visibility and paging to ./declarations, and shapes each entry for its row. Words for
 * friends are overwritten in place, while those for a group are ended and inserted anew, because
 * the daily limit counts rows.
 */
import { declarationRows } from '@/api/operations/declarations'
import { GroupPermissionType } from '@/base/enums'
import { flag, pageOf, text, whole } from '../arguments'
import type { Database } from '../database'
import { startOf } from '../date-text'
import { areFriends } from '../friends/friends'
import { groupRow, selectGroups, type GroupRow } from '../groups/groups'
import { groupFor } from '../groups/members'
import { answer, Refusal } from '../handler'
import { recordId } from '../ids'
import { hasDailyCoins, newTypes } from '../items/shelves'
import { matchesLeft } from '../matching/random-matches'
import { saveUsageEvent } from '../reports/usage-events'
import { declare, declaredWords, pageOfSquare, takeBack, takeDown } from './declarations'

const MOST_LINES = 3
const LONGEST_FOR_GROUP = 240
/**
 * Counted per role over whichever groups it speaks for, since countToday doesn't look at the
 * group.
 */
const GROUPS_A_DAY = 5

/** Also those that were taken down again or replaced. */
const countToday = (database: Database, roleId: string) =>
  database.one<{ total: number }>(
    "select count(*) as total from declarations where userRoleId = ? and kind = 'group' and publishedAt >= ?",
    ...[roleId, startOf('day')],
  )!.total

const groupFace = ({ id: groupId, groupName, groupHead, groupDesc, existLimit, upperLimit }: GroupRow) => ({
  groupId,
  groupName,
  groupHead,
  groupDesc,
  existLimit,
  upperLimit,
})

export const declarations = answer(declarationRows, {
  saveMatchEvent: ({ eventKey, matchType }, call) =>
    saveUsageEvent(call, text(eventKey), { matchType: whole(matchType) }),

  querykuolieAggregateData: (_, { database, account }) => ({
    typeNew: newTypes(database, account.id),
    dailyQib: { claimed: hasDailyCoins(database, account.id) },
    randomNum: matchesLeft(database, account.id),
  }),

  publishDeclaration({ declarationContent }, { database, roleIds }) {
    // The length limit is applied to the whole text before the cut, so a fourth line counts
    // although it is dropped: "a\nb\nc\nd" is stored as "a\nb\nc".
    const lines = declaredWords(declarationContent).split('\n').slice(0, MOST_LINES)
    for (const roleId of roleIds) declare(database, roleId, 'friends', lines.join('\n'))
  },

  getDeclarationList: (args, call) =>
    pageOfSquare(call, 'friends', args, (entry, marks) => ({
      declarationId: entry.id,
      userRoleId: entry.userRoleId,
      userRoleName: entry.roleName,
      avatarUrl: entry.roleHeadIcon,
      pid: entry.pid,
      characterCategoryThree: entry.workId,
      signature: entry.signature,
      declarationContent: entry.content,
      isFriend: flag(areFriends(call.database, call.roleId, entry.userRoleId)),
      ...marks,
    })),

  deleteDeclaration: ({ declarationId }, call) => takeBack(call, declarationId),

  publishGroupDeclaration({ groupId, declarationContent }, call) {
    const { database, roleId } = call
    const group = groupFor(call, groupId, GroupPermissionType.ADMIN)
    const content = declaredWords(declarationContent, LONGEST_FOR_GROUP)
    // Stands before takeDown, so that a refusal leaves the group's present declaration up. With 4
    // counted today the fifth goes through; with 5 it is refused.
    if (countToday(database, roleId) >= GROUPS_A_DAY) throw new Refusal('今日群宣次数已用完')
    takeDown(database, 'groupId', group.id) // it stands there once
    // A new row, not an update: the ended one keeps its publishedAt and so still counts against
    // today's limit.
    database.insert('declarations', {
      id: recordId(),
      kind: 'group',
      userRoleId: roleId,
      groupId: group.id,
      content,
      publishedAt: Date.now(),
    })
  },

  getGroupDeclarationList(args, call) {
    const { database, account } = call
    // The groupId can't be null here, as the condition for open group declarations matches it
    // against a membership. isInGroup looks at whichever role of the account is a member, not just
    // the one that asks.
    return pageOfSquare(call, 'group', args, (entry, marks) => ({
      declarationId: entry.id,
      ...groupFace(groupRow(database, entry.groupId!)),
      declarationContent: entry.content,
      userRoleId: entry.userRoleId,
      isInGroup: flag(
        database.one(
          'select 1 from groupMembers join userRoles on userRoles.id = userRoleId where groupId = ? and userId = ?',
          ...[entry.groupId, account.id],
        ) !== undefined,
      ),
      ...marks,
    }))
  },

  getGroupDeclarationTodayCount: (_, { database, roleId }) => ({
    todayCount: countToday(database, roleId),
    maxCount: GROUPS_A_DAY,
  }),

  /** The groups that the role leads or helps to lead. */
  getGroupDeclarationSelectList(args, { database, roleId }) {
    // The two placeholders are filled in this order by the role and the lowest permission that
    // counts as helping to lead.
    const led = `id in (select groupId from groupMembers where userRoleId = ? and permissionType >= ?) order by id`
    return pageOf(selectGroups(database, led, roleId, GroupPermissionType.ADMIN).map(groupFace), args)
  },

  deleteGroupDeclaration: ({ declarationId }, call) => takeBack(call, declarationId),
})
