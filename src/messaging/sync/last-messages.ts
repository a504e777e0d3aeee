import { fromRow } from '@/messages/message'
import { lastMessageColumns } from '@/messages/rows'
import { NEWEST_BY_TIME } from '../store/messages'
import { updateStep } from '../store/steps'
import type { MessageRow } from '../store/tables'
import { NOT_DELETED, unreadSteps } from '../store/unread'
import type { Account } from './account'

/** Greetings without any text are not listed. */
const BLANK = '  '

/** After messages were revoked, deleted or moved: what their conversations show is that of the newest one left. */
export async function refreshLastMessages({ tables, userId }: Account, conversationIds: string[]) {
  const ids = [...new Set(conversationIds)]
  if (!ids.length) return
  await tables.transaction(async tx => {
    const newest = await tx.batch(
      ids.map(id => ({
        sql: `select * from ${tables.table('message')} where roleSessionId = ? and ${NOT_DELETED}
          order by ${NEWEST_BY_TIME} limit 1`,
        bind: [id],
      })),
    )
    const updates = newest.map(([row], index) => {
      const id = ids[index]!
      if (row) {
        const columns = lastMessageColumns(fromRow(row as MessageRow, userId))
        return updateStep(tables, 'conversation', columns, 'id = ?', [id])
      }
      // What the device never had tells nothing.
      const allDeleted = `id = ? and exists (select 1 from ${tables.table('message')} where roleSessionId = ?)`
      return updateStep(tables, 'conversation', { lastText: BLANK, isRevoke: 0 }, allDeleted, [id, id])
    })
    await tx.batch([...updates, ...unreadSteps(tables, 'conversation', ids)])
  })
}
