import { nextTick } from 'vue'
import type { ShownRow } from './shown-row'
import type { ChatLog } from './use-chat-log'

/** What the query of a page says. */
interface Found {
  /** In seconds. */
  searchtime?: string
  searchid?: string
}

/** Opens a chat at its end, or at what a search has found: then that row is answered, once it is on the screen. */
export async function openLog(log: ChatLog, { searchtime, searchid }: Found): Promise<ShownRow | undefined> {
  if (!searchtime) {
    await log.open()
    return undefined
  }
  await log.openAt({ time: Number(searchtime) })
  const rows = log.rows.value
  const found = rows.find(({ id }) => id === searchid) ?? rows[0]
  await nextTick()
  log.showRow(found)
  return found
}
