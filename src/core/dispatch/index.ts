import { session } from '@/api/session'
import { createQueue } from '@/base/queue'
import { fromClient } from '@/messages/message'
import type { Group, Message } from '@/messaging/client/types'
import { applyGroupProfiles, applyModified, applyRevoked } from './changes'
import { settle } from './incoming'
import { sortOut } from './steps'
import { storeMessages } from './store'

// The way in for everything the messaging service delivers. The client counts an event as dealt with once its promise
// has settled.

const inOrder = createQueue()

/** Messages are stored and changed in the order of their arrival, and only for the account that got them. */
function change<Item>(apply: (items: Item[]) => Promise<unknown>, items: Item[]) {
  const userId = session.userId()
  return inOrder(async () => {
    if (session.userId() === userId) await apply(items)
  })
}

/** What messages cause besides may wait for the back end: later messages don't. */
export async function dispatchReceived(messages: Message[]) {
  const { stored, effects } = sortOut(messages.map(source => ({ ...fromClient(source), source })))
  await change(storeMessages, stored)
  await settle(effects.map(async run => run()))
}

export const dispatchRevoked = (messages: Message[]) => change(applyRevoked, messages)
export const dispatchModified = (messages: Message[]) => change(applyModified, messages)
export const dispatchGroupsUpdated = (groups: Group[]) => change(applyGroupProfiles, groups)
