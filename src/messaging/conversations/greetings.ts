import { database } from '../store/database'
import { inListOrder, listConversations, nameOwnRoles } from './chat-list'

/** The conversations with roles that are not friends, in the order of the list: all, or those begun in explore. */
export async function readGreetings(helloSource: number) {
  const { items } = await database.queryConversationWithoutFriend({ helloSource })
  const greetings = await listConversations(items.filter(({ lastTime, lastText }) => lastTime && lastText))
  return nameOwnRoles(inListOrder(greetings))
}
