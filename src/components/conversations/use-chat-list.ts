/*
 * Holds a page's conversations and reads them from the device again as app events come in. An
 * event that names conversations has those read and merged into the list, one without ids has the
 * whole list replaced. Where group states are needed too, the list is read before and after the
 * back end has answered. The listeners live from mount to unmount.
 */
import { onMounted, onUnmounted, ref, shallowRef } from 'vue'
import { chatApi } from '@/api'
import type { AppEvents } from '@/base/app-events'
import { createChangeReader } from '@/base/change-reader'
import { events } from '@/host/events'
import { readChatList, type Chat } from '@/messaging/conversations/chat-list'
import { loadFriends } from '@/messaging/friend-peers'
import { database } from '@/messaging/store/database'
import { useGroupInfoData } from '@/messaging/sync/group-states'

type Changes = AppEvents['TIM_CONVERSATION_LIST_UPDATED'][0]
type Remark = AppEvents['FRIEND_REMARK_UPDATED'][0]

/** Which messages of a group concern the user, only the back end knows. */
async function readGroupStates(groupIds?: string[]) {
  const states = useGroupInfoData()
  if (!groupIds) return states.queryGroupInfoData()
  // A group whose request fails holds up neither the others nor the second reading in `onChange`.
  await Promise.allSettled(
    groupIds.map(async groupId => {
      const { data } = await chatApi.getGroupNotificationOneGroup({ groupId })
      if (data) states.updateOneGroupInfo(groupId, data)
    }),
  )
}

/** The account's conversations and groups from the device, in step with it while the page lives. */
export function useChatList() {
  const chats = shallowRef<Chat[]>([])
  const isLoaded = ref(false)

  const refresh = createChangeReader(async ids => {
    try {
      const read = await readChatList(ids)
      const changed = new Set(ids)
      // Those asked for are taken out before what was read is added, or a changed one would stand
      // twice; one that is no longer found disappears. What was read goes to the end.
      chats.value = ids ? [...chats.value.filter(({ id }) => !changed.has(id)), ...read] : read
      if (!ids) void loadFriends().catch(() => {})
    } finally {
      // Also after a failed reading, so that waiting for the list ends.
      isLoaded.value = true
    }
  })

  async function onChange({ c2cSids, groupIds, needGroupAPI }: Changes = {}) {
    // Without either kind of ids it stays undefined, which stands for the whole list.
    const ids = c2cSids || groupIds ? [...(c2cSids ?? []), ...(groupIds ?? [])] : undefined
    void refresh(ids)
    if (!needGroupAPI) return
    await readGroupStates(groupIds)
    void refresh(groupIds)
  }

  async function onRemark({ friendRelationId, roleNameBRemark, roleNameARemark }: Remark) {
    const kvs = [{ roleNameBRemark, roleNameARemark }]
    await database.updateItemsById({ tableName: 'friend', ids: [friendRelationId], kvs }).catch(() => {})
    void refresh()
  }

  const onFriendDelete = () => void refresh()

  onMounted(() => {
    events.on('TIM_CONVERSATION_LIST_UPDATED', onChange)
    events.on('FRIEND_DELETE', onFriendDelete)
    events.on('FRIEND_REMARK_UPDATED', onRemark)
  })
  onUnmounted(() => {
    events.off('TIM_CONVERSATION_LIST_UPDATED', onChange)
    events.off('FRIEND_DELETE', onFriendDelete)
    events.off('FRIEND_REMARK_UPDATED', onRemark)
  })
  void refresh()

  return { chats, isLoaded, refresh }
}
