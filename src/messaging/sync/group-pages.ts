import type { GroupDialogue, GroupInfo } from '@/api/records/group'
import { isRecord } from '@/base/read-extra'

/** An answer of the back end that must not be written, since it would lose or misplace something. */
export class FormatError extends Error {
  override name = 'FormatError'
  constructor(
    message: string,
    readonly groupId?: string,
    readonly context?: unknown,
  ) {
    super(message)
  }
}

export function check(condition: unknown, message: string): asserts condition {
  if (!condition) throw new FormatError(message)
}

const isCount = (value: unknown) => Number.isInteger(value) && (value as number) >= 0
const isMissing = (value: unknown) => value === undefined || value === null || value === ''

export interface Page {
  dataList: GroupInfo[]
  totalNum: number
  hasMore: boolean
}

export function validateGroupListSnapshot(data: any) {
  const fault = (text: string) => `群列表快照格式错误：${text}`
  check(isRecord(data), fault('data 必须是对象'))
  check(Array.isArray(data.dataList), fault('dataList 必须是数组'))
  for (const name of ['totalPage', 'totalNum']) {
    check(!isMissing(data[name]), fault(`${name} 不能为空`))
    check(isCount(Number(data[name])), fault(`${name} 必须是非负整数`))
  }
  const dataList: GroupInfo[] = data.dataList
  const [totalPage, totalNum] = [Number(data.totalPage), Number(data.totalNum)]
  const isEmpty = !totalPage && !totalNum && !dataList.length
  check(isEmpty || (totalPage && totalNum && dataList.length <= totalNum), fault('分页元数据与 dataList 不一致'))
  return { dataList, totalPage, totalNum }
}

export function validateGroupAggregatePage(data: any, page: number): Page {
  const fault = (text: string) => `群聊聚合响应${text}`
  check(isRecord(data), fault(' data 必须是对象'))
  const list = data.groupList
  check(isRecord(list) && Array.isArray(list.dataList), fault(' groupList.dataList 必须是数组'))
  check(Number(list.pageNum) === page, fault(`页码异常：实际 ${list.pageNum}，预期 ${page}`))
  const totalNum = Number(list.totalNum)
  check(isCount(totalNum), fault(' totalNum 必须是非负整数'))
  if (list.hasMore !== undefined) {
    check(typeof list.hasMore === 'boolean', fault(' hasMore 必须是布尔值'))
    return { dataList: list.dataList, totalNum, hasMore: list.hasMore }
  }
  const totalPage = Number(list.totalPage)
  check(isCount(totalPage), fault('缺少 hasMore 时，totalPage 必须是非负整数'))
  check(Boolean(totalNum) === Boolean(totalPage), fault(' totalPage 与 totalNum 不一致'))
  check(!totalPage || page <= totalPage, fault(`页码超过总页数：当前 ${page}，总页数 ${totalPage}`))
  return { dataList: list.dataList, totalNum, hasMore: page < totalPage }
}

export function checkGroupInfos(list: unknown, fault: string): asserts list is GroupDialogue[] {
  check(Array.isArray(list), fault)
  for (const info of list) check(isRecord(info) && !isMissing(info.id), '群特殊状态必须包含群 ID')
}

/** The first page also brings the groups of the app's assistant and what deserves a red tag. */
export function validateGroupAggregateFirstPage(data: any) {
  const adminGroups = data.adminGroupList?.dataList
  const infos = data.groupDialogueInfoList?.dataList
  check(Array.isArray(adminGroups), '群聊聚合响应 adminGroupList.dataList 必须是数组')
  check(Array.isArray(infos), '群聊聚合响应 groupDialogueInfoList.dataList 必须是数组')
  check(!adminGroups.some(isMissing), '小萤宝群 ID 不能为空')
  checkGroupInfos(infos, '')
  return { adminGroupIds: adminGroups.map(String), groupDialogueInfoList: infos }
}
