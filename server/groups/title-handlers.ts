import { groupRows } from '@/api/operations/groups'
import { GroupPermissionType } from '@/base/enums'
import { text, texts, textUpTo } from '../arguments'
import { answer, Refusal } from '../handler'
import { groupRow, memberRecords, selectMembers } from './groups'
import { groupFor } from './members'
import { titleStages } from './titles'

export const groupTitles = answer(groupRows, {
  queryGroupLevelStage: ({ groupId }, { database }) => ({
    dataList: titleStages(database, groupRow(database, text(groupId)).id),
  }),

  setGroupLevelStage({ groupId, levelStageId, rank }, call) {
    const { database, messaging } = call
    const { id } = groupFor(call, groupId, GroupPermissionType.OWNER)
    const title = textUpTo(5, rank, '头衔')
    const stage = titleStages(database, id).find(one => one.levelStageId === text(levelStageId))
    if (!stage || !title) throw new Refusal('请输入头衔')
    database.run(
      'insert or replace into groupTitles (groupId, stage, title) values (?, ?, ?)',
      ...[id, Number(stage.levelStageId), title],
    )
    messaging.changeGroup(id, {})
  },

  batchQueryGroupMemberLevelStage({ groupId, userRoleIds }, call) {
    const { database } = call
    const members = selectMembers(
      database,
      'groupId = ? and userRoleId in (select value from json_each(?))',
      groupFor(call, groupId, undefined, []).id,
      JSON.stringify(texts(userRoleIds)),
    )
    return {
      dataList: memberRecords(database, members).map(({ groupUser, groupLevel, groupRank }) => ({
        userRoleId: groupUser.id,
        groupLevel,
        groupRank,
      })),
    }
  },
})
