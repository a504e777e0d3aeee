import { ref, shallowRef } from 'vue'
import { chatApi } from '@/api'
import { session } from '@/api/session'
import { createChangeReader } from '@/base/change-reader'
import { ownKey } from '@/base/storage-keys'
import { createDebounce } from '@/base/timing'
import { listen } from '@/host/events'
import { storage } from '@/host/storage'
import { inListOrder, nameOwnRoles, readChatList, type Chat } from '@/messaging/conversations/chat-list'
import { loadFriends } from '@/messaging/friend-peers'
import { database } from '@/messaging/store/database'
import { useGroupInfoData } from '@/messaging/sync/group-states'

/** Which messages of a group concern the user, only the back end knows. */
async function readGroupStates(groupIds?: string[]) {
  const states = useGroupInfoData()
  if (!groupIds) return states.queryGroupInfoData()
  await Promise.allSettled(
    groupIds.map(async groupId => {
      const { data } = await chatApi.getGroupNotificationOneGroup({ groupId })
      if (data) states.updateOneGroupInfo(groupId, data)
    }),
  )
}

/** As many rows as a screen shows. */
const FIRST = 12

/**
 * The account's conversations and groups from the device, in the order of the list and in step with the store while the
 * page lives. The first ones are also kept in the storage: a start shows them while the store still opens.
 */
export function useChatList() {
  const firstKey = ownKey`chat_home_first_${session.userId()}`
  const allChatList = shallowRef(storage.list<Chat>(firstKey))
  const isLoaded = ref(false)
  const afterChanges = createDebounce()

  const loadConversationList = createChangeReader(async ids => {
    try {
      const read = await readChatList(ids)
      const changed = new Set(ids)
      const chats = ids ? [...allChatList.value.filter(({ id }) => !changed.has(id)), ...read] : read
      allChatList.value = nameOwnRoles(inListOrder(chats))
      afterChanges(() => storage.set(firstKey, allChatList.value.slice(0, FIRST)))
      // What the user has deleted must not show again, however soon the app ends.
      if (ids && read.length < changed.size) afterChanges.flush()
      if (!ids) void loadFriends().catch(() => {})
    } catch (error) {
      // Another window has the store: what is listed stays.
      console.warn('The chats were not read', error)
    } finally {
      isLoaded.value = true
    }
  })

  listen('TIM_CONVERSATION_LIST_UPDATED', async ({ c2cSids, groupIds, needGroupAPI } = {}) => {
    const ids = c2cSids || groupIds ? [...(c2cSids ?? []), ...(groupIds ?? [])] : undefined
    void loadConversationList(ids)
    if (!needGroupAPI) return
    await readGroupStates(groupIds)
    void loadConversationList(groupIds)
  })

  listen('FRIEND_DELETE', () => loadConversationList())
  listen('FRIEND_REMARK_UPDATED', async ({ friendRelationId, roleNameBRemark, roleNameARemark }) => {
    const kvs = [{ roleNameBRemark, roleNameARemark }]
    await database.updateItemsById({ tableName: 'friend', ids: [friendRelationId], kvs }).catch(() => {})
    void loadConversationList()
  })
  void loadConversationList()

  return { allChatList, isLoaded, loadConversationList }
}
