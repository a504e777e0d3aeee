import { chatApi } from '@/api'
import type { GroupDialogue } from '@/api/records/group'
import { sameId } from '@/base/ids'
import { useUserStore } from '@/stores/user'
import { checkGroupInfos } from './group-pages'

/**
 * What earns each group of the signed-in user a red tag in the chat home. Kept in memory only; the back end has it.
 * A long sync may bring summaries that are older than what the user has read meanwhile: versions tell.
 */
let owner = ''
let entries: GroupDialogue[] = []
let version = 0
/** The version at which a group was last changed here, by group id. */
const changedAt = new Map<string, number>()

function replaceEntries(next: GroupDialogue[]) {
  entries = next
  version++
}

const noteChange = (groupId: unknown) => void changedAt.set(String(groupId), version)

/** Ties the states to a user; another user's are dropped. Answers the current version. */
export function bindGroupInfoSnapshot(userId: string | number | undefined) {
  if (String(userId ?? '') !== owner) {
    owner = String(userId ?? '')
    changedAt.clear()
    replaceEntries([])
  }
  return version
}

/** Takes in summaries. Groups that were changed here after `baseVersion` keep what was changed. */
export function applyGroupInfoSnapshot({
  userId,
  dataList,
  baseVersion,
}: {
  userId: string
  dataList: GroupDialogue[]
  baseVersion?: number
}) {
  checkGroupInfos(dataList, '群特殊状态必须是数组')
  bindGroupInfoSnapshot(userId)
  const merged = new Map(entries.map(entry => [String(entry.id), entry]))
  for (const incoming of dataList) {
    const id = String(incoming.id)
    const isNewerHere = baseVersion !== undefined && (changedAt.get(id) ?? 0) > baseVersion
    merged.set(id, { ...incoming, ...(isNewerHere && merged.get(id)) })
  }
  replaceEntries([...merged.values()])
  changedAt.clear()
  if (baseVersion === undefined) dataList.forEach(({ id }) => noteChange(id))
}

const noMessages = () => ({
  noticeMsgList: [],
  atMsgList: [],
  giftMsgList: [],
  redPacketMsgList: [],
  exclusiveredPacketMsgList: [],
})

/** The signed-in user's. */
function current() {
  bindGroupInfoSnapshot(useUserStore().user.id)
  return entries
}

const find = (groupId: unknown) => current().find(entry => sameId(entry.id, groupId))

function change(groupId: string | number, fields: Partial<GroupDialogue>) {
  const known = find(groupId)
  const changed = { ...noMessages(), ...known, ...fields, id: String(groupId) }
  replaceEntries(known ? entries.map(entry => (entry === known ? changed : entry)) : [...entries, changed])
  noteChange(groupId)
}

const joined = (list: unknown[] | undefined) => (list ?? []).join(',')

const accessor = {
  getGroupInfoData: current,
  clearGroupInfoData() {
    current()
    changedAt.clear()
    replaceEntries([])
  },
  /** The user has read the group. */
  clearOneGroupInfo: (groupId: string | number) => void (find(groupId) && change(groupId, noMessages())),
  updateOneGroupInfo: change,
  /** Reads all groups' states from the back end; they stay as they are when that fails. */
  async queryGroupInfoData() {
    const userId = useUserStore().user.id
    try {
      const { data } = await chatApi.getGroupNotificationByPages()
      if (useUserStore().user.id === userId) applyGroupInfoSnapshot({ userId, dataList: data?.dataList ?? [] })
    } catch {
      // The chat home shows the tags it had.
    }
  },
  /** Adds a group's tags to its list item. */
  enhanceGroupItem<Item extends { id: string | number }>(item: Item): Item {
    const entry = find(item.id)
    if (!entry) return item
    const tags = {
      exclusiveRedPacketMsgs: joined(entry.exclusiveredPacketMsgList),
      redPacketMsgs: joined(entry.redPacketMsgList),
      giftMsgs: joined(entry.giftMsgList),
      atMsgs: joined(entry.atMsgList),
      noticeMsgs: joined(entry.noticeMsgList),
    }
    const showTagType =
      (tags.exclusiveRedPacketMsgs && 'exclusive_red_packet') ||
      (tags.redPacketMsgs && 'red_packet') ||
      (tags.giftMsgs && 'gift') ||
      (tags.atMsgs && 'aite') ||
      (tags.noticeMsgs && 'notice')
    return Object.assign(item, tags, { showTagType })
  },
}

export const useGroupInfoData = () => accessor
