import { readExtra } from '@/base/read-extra'
import type { CloudCustomData } from '@/messages/kind'
import type { Message } from '../client/types'
import { applyModifiedMessages, applyRevokedMessages } from './changes'
import {
  syncfriendFromZovServer,
  updateFriendRequestCount,
  updateFriendRequestZero,
  updateGroupCount,
  updateGroupZero,
} from './friends'
import {
  clearMessageSyncCache,
  restoreGroupMessageRemindSettings,
  syncFromIMSDK,
  syncOfflineMessagesOnly,
} from './full-sync'
import { syncgrouplistFromZovServer } from './group-list'
import {
  insertLocalGroupSystemMsg,
  syncGroupMessagesFromIM,
  syncgroupmsgFromZovServer,
  transformImGroupMsgToDbMsg,
} from './group-messages'
import { syncFromZovgroupAggregateServer, syncFromZovgroupServer } from './group-sync'
import { syncFromZovServer, syncMessagesFromZovServer, transformSrvMsgListToViewList } from './history'
import { syncMessagesFromIM } from './one-to-one'
import { queryInvalidC2CMessageConversations, repairInvalidC2CMessageConversations } from './repair'

/** Each id once: the last row in the place of the first. */
const unique = <Item extends { id: unknown }>(items: Item[]) => [
  ...new Map(items.map(item => [item.id, item])).values(),
]

/** Puts the custom data of each message beside it as `meta`; an unreadable one is empty. */
const processMsgListMetaData = (messages: (Message & { meta?: CloudCustomData })[]) =>
  messages.forEach(message => (message.meta = readExtra(message.cloudCustomData)))

/** Keeps the signed-in user's tables in step with the messaging service and the back end. */
export const MessageSync = {
  unique,
  processMsgListMetaData,
  queryInvalidC2CMessageConversations,
  repairInvalidC2CMessageConversations,
  syncMessagesFromIM,
  syncMessagesFromZovServer,
  syncGroupMessagesFromIM,
  applyRevokedMessages,
  applyModifiedMessages,
  syncFromIMSDK,
  syncOfflineMessagesOnly,
  clearMessageSyncCache,
  syncFromZovServer,
  syncFromZovgroupAggregateServer,
  syncFromZovgroupServer,
  syncfriendFromZovServer,
  syncgroupmsgFromZovServer,
  syncgrouplistFromZovServer,
  updateFriendRequestCount,
  updateFriendRequestZero,
  transformSrvMsgListToViewList,
  updateGroupZero,
  updateGroupCount,
  transformImGroupMsgToDbMsg,
  insertLocalGroupSystemMsg,
  restoreGroupMessageRemindSettings,
}
