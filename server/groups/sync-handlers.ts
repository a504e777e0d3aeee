import { groupRows } from '@/api/operations/groups'
import { pageOf, text, whole } from '../arguments'
import { groupDialogue } from './dialogues'
import { groupInfo, groupsOf, groupWithMessages } from './groups'
import { answer } from '../handler'

export const groupSync = answer(groupRows, {
  /** The client stops at any page that does not fit the others: which groups there are depends on nothing it sends. */
  getGroupSyncAggregate(args, call) {
    const { database, account } = call
    const groups = groupsOf(database, account.id)
    const page = pageOf(groups, args)
    const isFirst = page.pageNum === 1
    return {
      groupList: {
        ...page,
        hasMore: Boolean(page.hasMore),
        dataList: page.dataList.map(group => groupWithMessages(call, account, group, whole(args.lastTime))),
      },
      adminGroupList: { dataList: groups.filter(group => group.hasAssistant).map(({ id }) => id) },
      groupDialogueInfoList: { dataList: isFirst ? groups.map(({ id }) => groupDialogue(call, account, id)) : [] },
    }
  },

  getusergrouplist(args, call) {
    const page = pageOf(groupsOf(call.database, call.account.id), args)
    return {
      ...page,
      dataList: page.dataList.map(group => groupWithMessages(call, call.account, group, whole(args.lastTime))),
    }
  },

  queryMyJoinedGroupList(args, call) {
    const page = pageOf(groupsOf(call.database, call.account.id), args)
    return { ...page, dataList: page.dataList.map(group => groupInfo(call, call.account, group)) }
  },

  queryUserGroupContainAdmin: (_, { database, account }) => ({
    dataList: groupsOf(database, account.id).flatMap(group => (group.hasAssistant ? [group.id] : [])),
  }),

  getGroupNotificationByPages(args, call) {
    const groups = groupsOf(call.database, call.account.id)
    const { dataList } = pageOf(groups, args)
    return {
      dataList: dataList.map(({ id }) => groupDialogue(call, call.account, id)),
      extData: { totalGroupNum: groups.length },
    }
  },

  getGroupNotificationOneGroup({ groupId }, call) {
    call.checked(groupId)
    const group = groupsOf(call.database, call.account.id).find(({ id }) => id === text(groupId))
    return group ? groupDialogue(call, call.account, group.id) : null
  },
})
