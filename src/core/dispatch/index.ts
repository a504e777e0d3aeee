import { events } from '@/host/events'
import type { Group, Message } from '@/messaging/client/types'
import { MessageSync } from '@/messaging/sync/message-sync'

// The way in for everything the messaging service delivers. The client counts an event as dealt with once its promise
// has settled.

export async function dispatchReceived(messages: Message[]) {
  const inGroups = messages.filter(message => message.conversationType === 'GROUP')
  const oneToOne = messages.filter(message => message.conversationType === 'C2C')
  const stored = [
    ...(await MessageSync.syncMessagesFromIM(oneToOne)),
    ...(await MessageSync.syncGroupMessagesFromIM(inGroups)),
  ]
  events.emit('TIM_MESSAGE_RECEIVED', stored)
  events.emit('TIM_CONVERSATION_LIST_UPDATED')
}

export async function dispatchRevoked(_messages: Message[]) {}

export async function dispatchModified(_messages: Message[]) {}

export async function dispatchGroupsUpdated(_groups: Group[]) {}
