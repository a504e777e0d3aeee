import { rowsOf } from './rows'
import type { GroupMemberRow } from './tables'
import type { OpenTables } from './user-tables'

/** Group and role ids have a fixed length, so the two can stand next to each other. */
export const groupMemberId = (groupId: string | number, userRoleId: string) => `${groupId}${userRoleId}`

interface InGroup {
  groupid: string
}
interface Member extends InGroup {
  userroleid: string
}

/** Members of groups; "own" rows are those of the signed-in user's roles. */
export function groupMemberOperations(open: OpenTables) {
  const OWN = 'groupid = ? and userid = ?'

  async function own({ groupid }: InGroup, condition = '') {
    const user = open()
    return rowsOf(
      await user.query<GroupMemberRow>(`select * from ${user.table('groupmember')} where ${OWN} ${condition}`, [
        groupid,
        user.userId,
      ]),
    )
  }

  return {
    querygrouprole: (group: InGroup) => own(group),

    /** The own role that acts in the group. */
    querygroupuserole: (group: InGroup) => own(group, 'and isselect = 1'),

    queryuserGroupMemberCount: async (group: InGroup) => (await own(group)).count,

    async querygrouprolecount({ groupid }: InGroup) {
      const user = open()
      const [row] = await user.query<{ count: number }>(
        `select count(*) as count from ${user.table('groupmember')} where groupid = ?`,
        [groupid],
      )
      return row?.count ?? 0
    },

    /** Above 0 when the own role that acts in the group is its owner or an admin. */
    queryuserGroupMemberisguanli: async (group: InGroup) =>
      (await own(group, "and isselect = 1 and role in ('Owner', 'Admin')")).count,

    /** Above 0 when the own role that acts in the group is its owner. */
    queryuserGroupMemberisqunzhu: async (group: InGroup) =>
      (await own(group, "and isselect = 1 and role = 'Owner'")).count,

    /** Chooses the own role that acts in the group. */
    async updategroupuserole({ groupid, userroleid }: Member) {
      const user = open()
      await user.query(`update ${user.table('groupmember')} set isselect = (userroleid = ?) where ${OWN}`, [
        userroleid,
        groupid,
        user.userId,
      ])
    },

    /** The new picture of a role, in every group that it is in. */
    async updateGroupmemberHead({ userroleid, avatar }: { userroleid: string; avatar: string }) {
      const user = open()
      await user.query(`update ${user.table('groupmember')} set avatar = ? where userroleid = ?`, [avatar, userroleid])
    },

    /** Nobody is owner or admin any more. Never fails. */
    async resetGroupMemberByUserId({ groupId }: { groupId: string; tableName?: string }) {
      try {
        const user = open()
        await user.query(`update ${user.table('groupmember')} set role = '' where groupid = ?`, [groupId])
      } catch {
        // The next group sync brings the roles.
      }
    },

    async deletegroupmember({ groupid, userroleid }: Member) {
      const user = open()
      await user.batch([
        {
          sql: `delete from ${user.table('groupmember')} where groupid = ? and userroleid = ?`,
          bind: [groupid, userroleid],
        },
        { sql: `update ${user.table('group')} set memberCount = memberCount - 1 where id = ?`, bind: [groupid] },
      ])
    },

    /** Removes the user's own member rows and the group. */
    async deletegroupmemberandgroupmember({ groupid }: InGroup) {
      const user = open()
      await user.batch([
        { sql: `delete from ${user.table('groupmember')} where ${OWN}`, bind: [groupid, user.userId] },
        { sql: `delete from ${user.table('group')} where id = ?`, bind: [groupid] },
      ])
    },
  }
}
