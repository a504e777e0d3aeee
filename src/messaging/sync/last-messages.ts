import { fromRow } from '@/messages/message'
import { lastMessageColumns } from '@/messages/rows'
import { NEWEST_BY_TIME } from '../store/messages'
import { updateStep } from '../store/steps'
import type { GroupMessageRow, MessageRow } from '../store/tables'
import { chatRows, NOT_DELETED, unreadSteps, type ChatTable } from '../store/unread'
import type { Account } from './account'
import { lastGroupColumns } from './group-messages'

/** The text of a chat whose messages are all deleted. Not empty, since greetings without a text are not listed. */
const BLANK = '  '

const columnsOf = {
  conversation: (row: MessageRow | GroupMessageRow, userId: string) => lastMessageColumns(fromRow(row, userId)),
  group: (row: MessageRow | GroupMessageRow, userId: string) => lastGroupColumns(fromRow(row, userId)),
}

/** After messages were revoked, deleted or moved: what their conversations show is that of the newest one left. */
export async function refreshLastMessages(
  { tables, userId }: Account,
  conversationIds: string[],
  name: ChatTable = 'conversation',
) {
  const { messages, chat } = chatRows[name]
  const ids = [...new Set(conversationIds)]
  if (!ids.length) return
  await tables.transaction(async tx => {
    const newest = await tx.batch(
      ids.map(id => ({
        sql: `select * from ${tables.table(messages)} where ${chat} = ? and ${NOT_DELETED}
          order by ${NEWEST_BY_TIME} limit 1`,
        bind: [id],
      })),
    )
    const updates = newest.map(([row], index) => {
      const id = ids[index]!
      if (row) {
        const columns = columnsOf[name](row as MessageRow | GroupMessageRow, userId)
        return updateStep(tables, name, columns, 'id = ?', [id])
      }
      // A chat without a single row stays as it is: the device may never have had its messages.
      const allDeleted = `id = ? and exists (select 1 from ${tables.table(messages)} where ${chat} = ?)`
      const blank = name === 'group' ? { messageForShow: BLANK } : { lastText: BLANK }
      return updateStep(tables, name, { ...blank, isRevoke: 0 }, allDeleted, [id, id])
    })
    await tx.batch([...updates, ...unreadSteps(tables, name, ids)])
  })
}
