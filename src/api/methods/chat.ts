import { timeout } from '@/base/timing'
import { request } from '../http-client'
import { call, type Arguments } from '../module'
import type { Operation, Reply } from '../operation'
import { emojiRows } from '../operations/emoji'
import { groupMemberRows } from '../operations/group-members'
import { groupRows } from '../operations/groups'
import { messageRows } from '../operations/messages'
import type { GroupDialogue } from '../records/group'

/** These two take their argument in the address itself, beside the encrypted parameters. */
const callByAddress = <Data>({ verb, path }: Operation<any, Data>, args: Record<string, string>) =>
  request(verb, `${path}?${new URLSearchParams(args)}`) as Promise<Reply<Data>>

export const queryGroupOwner = ({ groupId }: { groupId: unknown }) =>
  callByAddress(groupMemberRows.queryGroupOwner, { groupId: String(groupId) })

export const queryCreateGroupPermission = ({ userRoleId }: { userRoleId: unknown }) =>
  callByAddress(groupRows.queryCreateGroupPermission, { userRoleId: String(userRoleId) })

/** The dialogue summaries of all groups, page after page. */
export async function getGroupNotificationByPages() {
  const dataList: GroupDialogue[] = []
  for (let pageNum = 1, total = 1; dataList.length < total; pageNum++) {
    const { data } = await call(groupRows.getGroupNotificationByPages, { pageNum, pageSize: 20 })
    if (!data?.dataList?.length) break
    dataList.push(...data.dataList)
    total = data.extData?.totalGroupNum ?? 0
  }
  return { data: { dataList } }
}

/** Waits a moment first: the back end writes the summary only after it has taken the message in. */
export async function getGroupNotificationOneGroup(args: Arguments<typeof groupRows.getGroupNotificationOneGroup>) {
  await timeout(0.3)
  return call(groupRows.getGroupNotificationOneGroup, args)
}

/** The report of a client error; `callStack` goes into its text. */
export const saveErrorMsg = ({
  callStack,
  ...report
}: Arguments<typeof messageRows.saveErrorMsg> & { callStack?: string }) =>
  call(messageRows.saveErrorMsg, {
    ...report,
    errorInfo: callStack ? `${report.errorInfo ?? ''}\n[CallStack]:\n${callStack}` : report.errorInfo,
  })

type More = { params?: Record<string, unknown> }

export const addCollectEmoji = ({ emojis = [], params }: { emojis?: string[] } & More) =>
  call(emojiRows.addCollectEmoji, { emojis, ...params })

export const batchSortCollectEmoji = ({ emojiIds = [], params }: { emojiIds?: unknown[] } & More) =>
  call(emojiRows.batchSortCollectEmoji, { emojiIds, ...params })

export const batchDelCollectEmoji = ({ emojiIds = [], params }: { emojiIds?: unknown[] } & More) =>
  call(emojiRows.batchDelCollectEmoji, { emojiIds, ...params })

export const batchAddOrUpdateUsedEmoji = (emojiIdList: unknown[] = [], userId?: string) =>
  call(emojiRows.batchAddOrUpdateUsedEmoji, { emojiIdList, userId })
