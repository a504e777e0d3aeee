import { readExtra } from '@/base/read-extra'
import { conversationIdOf } from '@/messages/filing'
import { fromClient, messageRowId } from '@/messages/message'
import type { Message, Reading } from '../client/types'
import { clearSteps } from '../store/clearing'
import { changeSteps, updateStep } from '../store/steps'
import { signedInAccount } from './account'
import { chatTableOf, unreadSteps } from '../store/unread'
import { lastGroupColumns } from './group-messages'
import { refreshLastMessages } from './last-messages'
import { noteTold } from './told-last'

/** Marks messages that were revoked, and what their conversations and groups show of them. */
export async function applyRevokedMessages(revoked: Message[]) {
  const account = signedInAccount()
  const { tables, userId } = account
  const messages = revoked.map(message => fromClient(message, userId))
  noteTold(messages)
  const steps = messages.flatMap(message => {
    const { inGroup, revoked: isRevoke, adminRecall, sequence, to } = message
    const id = [messageRowId(message)]
    if (!inGroup) return [updateStep(tables, 'message', { isRevoke }, 'id = ?', id)]
    return [
      updateStep(tables, 'groupmessage', { isRevoke, isAdminRecall: adminRecall ? 1 : 0 }, 'id = ?', id),
      updateStep(tables, 'group', lastGroupColumns(message), 'id = ? and lastSequence = ?', [to, sequence]),
    ]
  })
  const groups = messages.filter(message => message.inGroup).map(message => message.to)
  if (steps.length) await tables.batch([...steps, ...unreadSteps(tables, 'group', groups)])
  const oneToOne = messages.filter(message => !message.inGroup)
  await refreshLastMessages(account, oneToOne.map(conversationIdOf).filter(Boolean))
}

/** Stores what cards have become: the changed `extra` of messages. */
export async function applyModifiedMessages(modified: Message[]) {
  const { tables, userId } = signedInAccount()
  noteTold(modified.map(message => fromClient(message, userId)))
  const steps = modified.flatMap(message => {
    const name = message.conversationType === 'GROUP' ? 'groupmessage' : 'message'
    const { extra } = readExtra(message.cloudCustomData)
    return changeSteps(tables, name, { extra }, 'id = ?', [messageRowId(message)])
  })
  if (steps.length) await tables.batch(steps)
}

/** Hides the messages that the user has deleted, here or on another device. */
export async function applyDeletedMessages(deleted: Message[]) {
  const account = signedInAccount()
  const messages = deleted.map(message => fromClient(message, account.userId))
  const steps = messages.map(message =>
    updateStep(account.tables, message.inGroup ? 'groupmessage' : 'message', { isdel: 1 }, 'id = ?', [
      messageRowId(message),
    ]),
  )
  const groups = messages.filter(message => message.inGroup).map(message => message.to)
  if (steps.length) await account.tables.batch([...steps, ...unreadSteps(account.tables, 'group', groups)])
  const oneToOne = messages.filter(message => !message.inGroup)
  await refreshLastMessages(account, oneToOne.map(conversationIdOf).filter(Boolean))
}

/** The same for whole chats. */
export async function applyClearedChats(cleared: Reading[]) {
  const { tables } = signedInAccount()
  await tables.batch(cleared.flatMap(chat => clearSteps(tables, chatTableOf(chat), chat.chat, chat.sequence)))
}
