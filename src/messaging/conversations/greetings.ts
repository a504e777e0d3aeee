import { database } from '../store/database'
import { chatLabel, inListOrder, readMarkingMessages, type Conversation } from './chat-list'

/** The conversations with roles that are not friends, in the order of the list: all, or those begun in explore. */
export async function readGreetings(helloSource: number): Promise<Conversation[]> {
  const { items } = await database.queryConversationWithoutFriend({ helloSource })
  const said = items.filter(({ lastTime, lastText }) => lastTime && lastText)
  const marking = await readMarkingMessages(said.map(({ id }) => id))
  return inListOrder(
    said.map(row => ({
      ...row,
      isgroup: false as const,
      isTop: Boolean(row.istop),
      time: Number(row.lastTime),
      remark: '',
      label: chatLabel(row, marking.get(row.id) ?? []),
    })),
  )
}
