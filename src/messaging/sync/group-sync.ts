import { chatApi } from '@/api'
import type { GroupDialogue } from '@/api/records/group'
import { isRecord } from '@/base/read-extra'
import { singleFlight } from '@/base/single-flight'
import { signedInAccount, type Account } from './account'
import { fetchCleanedGroupIds, saveGroups } from './group-list'
import {
  check,
  FormatError,
  validateGroupAggregateFirstPage,
  validateGroupAggregatePage,
  validateGroupListSnapshot,
} from './group-pages'
import { applyGroupInfoSnapshot, bindGroupInfoSnapshot } from './group-states'
import { applyConversationStates, stateSteps, storedSoFar, syncStartTime } from './history'

const PAGE_SIZE = 10
const MOST_PAGES = 1000

/** What the report of a stopped sync tells: counts, and the answer at which it stopped. */
interface Progress {
  pageContext?: object
  collected: Set<string>
  expectedTotalNum?: number
  expectedTotalPage?: number
}

const shapeOf = (pageNum: number, data: any, list: any) => ({
  pageNum,
  dataType: typeof data,
  dataKeys: isRecord(data) ? Object.keys(data) : [],
  listType: Array.isArray(list?.dataList) ? 'list' : typeof list?.dataList,
  totalNum: list?.totalNum,
  totalPage: list?.totalPage,
  hasMore: list?.hasMore,
})

function report({ userId }: Account, content: string, error: any, { collected, ...progress }: Progress) {
  const fault = error instanceof FormatError ? error : undefined
  const details = {
    name: fault ? fault.name : 'Error',
    message: error?.message ?? error?.errMsg ?? String(error),
    ...progress,
    snapshotContext: fault?.context,
    collectedRemoteGroupCount: collected.size,
  }
  const record = {
    msgType: 0,
    userId,
    groupId: fault?.groupId,
    content,
    errorInfo: JSON.stringify(details),
    callStack: error?.stack ?? '',
  }
  chatApi.saveErrorMsg(record).catch(() => {})
}

/** Reports why a sync has stopped, and passes the failure on. Pages written before stay. */
async function reported<Result>(account: Account, content: string, work: (progress: Progress) => Promise<Result>) {
  const progress: Progress = { collected: new Set() }
  try {
    return await work(progress)
  } catch (error) {
    report(account, content, error, progress)
    throw error
  }
}

/** Deleted and pinned, as far as the summaries tell. */
function statesOf(infos: GroupDialogue[]) {
  for (const info of infos) {
    for (const name of ['isDelete', 'isPinned'] as const)
      check([undefined, null, 0, 1].includes(info[name]), `群 ${info.id} 的 ${name} 必须是 0 或 1`)
  }
  return infos.map(({ id, isDelete, isPinned }) => ({ id: String(id), isDelete, isPinned }))
}

async function syncAggregate(account: Account, progress: Progress) {
  const { collected } = progress
  const baseVersion = bindGroupInfoSnapshot(account.userId)
  const lastTime = syncStartTime(account.userId)
  let first = { adminGroupIds: [] as string[], groupDialogueInfoList: [] as GroupDialogue[] }
  for (let pageNum = 1, hasMore = true; hasMore; pageNum++) {
    check(pageNum <= MOST_PAGES, `群聊聚合分页超过上限 ${MOST_PAGES}`)
    const { data } = await account.answer(chatApi.getGroupSyncAggregate({ pageNum, pageSize: PAGE_SIZE, lastTime }))
    progress.pageContext = shapeOf(pageNum, data, data?.groupList)
    const page = validateGroupAggregatePage(data, pageNum)
    if (pageNum === 1) first = validateGroupAggregateFirstPage(data)
    progress.expectedTotalNum ??= page.totalNum
    check(page.totalNum === progress.expectedTotalNum, '群聊聚合分页总数不一致')
    for (const entry of page.dataList) {
      check(isRecord(entry) && entry.id, '群聊聚合列表项必须包含群 ID')
      collected.add(String(entry.id))
    }
    await saveGroups(account, page.dataList, first.adminGroupIds)
    hasMore = page.hasMore
    check(!hasMore || page.dataList.length, '群聊聚合分页返回空列表但仍标记有下一页')
  }
  const { expectedTotalNum } = progress
  check(collected.size === expectedTotalNum, `群聊聚合数量不一致：实际 ${collected.size}，预期 ${expectedTotalNum}`)
  const infos = first.groupDialogueInfoList
  await account.tables.batch(stateSteps(account, statesOf(infos), await storedSoFar(account)))
  applyGroupInfoSnapshot({ userId: account.userId, dataList: infos, baseVersion })
  return {
    groupCount: collected.size,
    adminGroupCount: first.adminGroupIds.length,
    groupDialogueInfoCount: infos.length,
  }
}

/** Brings the user's groups with their members, last messages and red tags. One run at a time for each user. */
export async function syncFromZovgroupAggregateServer() {
  const account = signedInAccount()
  return singleFlight(`groupAggregate/${account.userId}`, () =>
    reported(account, '群聊聚合初始化异常，已停止本次同步', progress => syncAggregate(account, progress)),
  )
}

async function syncSnapshot(account: Account, progress: Progress) {
  const { collected } = progress
  const lastTime = syncStartTime(account.userId)
  const cleaned = await fetchCleanedGroupIds()
  for (let pageNum = 1; pageNum <= (progress.expectedTotalPage ?? 1); pageNum++) {
    const { data } = await account.answer(chatApi.getusergrouplist({ pageNum, pageSize: PAGE_SIZE, lastTime }))
    progress.pageContext = shapeOf(pageNum, data, data)
    const { dataList, totalPage, totalNum } = validateGroupListSnapshot(data)
    progress.expectedTotalPage ??= totalPage
    progress.expectedTotalNum ??= totalNum
    const isSame = totalPage === progress.expectedTotalPage && totalNum === progress.expectedTotalNum
    check(isSame, '群聊快照分页元数据不一致')
    for (const { id } of dataList) if (id) collected.add(String(id))
    await saveGroups(account, dataList, cleaned)
  }
  const { expectedTotalNum } = progress
  check(collected.size === expectedTotalNum, `群聊快照数量不一致：实际 ${collected.size}，预期 ${expectedTotalNum}`)
}

/** The older way to the same groups, for the chat home's sync from the back end alone. */
export async function syncFromZovgroupServer() {
  const account = signedInAccount()
  await reported(account, '群聊快照同步异常，已停止本次同步', progress => syncSnapshot(account, progress))
  await applyConversationStates(account).catch(() => {})
}
