import { isKept } from '@/messages/filing'
import { fromClient } from '@/messages/message'
import type { Message } from '../client/types'
import { isClosed, messageFilter, signedInAccount } from './account'
import { missingStep, rangeOf } from './missing'
import { saveMessages } from './save-messages'

/** Stores messages as the messaging client delivers them, or as it has sent them. Answers their rows. */
export async function syncMessagesFromIM(received: Message[]) {
  if (!received.length) return []
  const account = signedInAccount()
  const messages = received.map(message => fromClient(message, account.userId))
  const filter = await messageFilter(account, messages)
  const later = messages.filter(message => isClosed(message, filter)).map(message => rangeOf(message))
  return saveMessages(
    account,
    messages.filter(message => isKept(message, filter)),
    later.length ? { after: [missingStep(account.tables, later)] } : {},
  )
}
