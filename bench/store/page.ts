/*
 * Puts on `globalThis.bench` the functions with which a test fills, reads and times the app's
 * message store from inside the page. The user and the role are set while the module loads, before
 * any of these can be called. `conversationsOf` builds the same messages for the same arguments;
 * one path turns them into rows and inserts them raw, the other hands them to the app's own sync.
 * The readers then ask for conversations by ids built from the same role ids.
 */
import { fromClient } from '@/messages/message'
import { messageRow } from '@/messages/rows'
import type { Message } from '@/messaging/client/types'
import { database } from '@/messaging/store/database'
import { insertStep } from '@/messaging/store/steps'
import { signedInAccount } from '@/messaging/sync/account'
import { syncMessagesFromIM } from '@/messaging/sync/one-to-one'
import { useUserStore } from '@/stores/user'
import { useUserRoleListStore } from '@/stores/user-role-list'

const ME = 'me'
const ROLE = 'a0000000000000000000000000000001'

useUserStore().setUser({ id: ME })
useUserStore().setUserRole({ id: ROLE })
Object.assign(useUserRoleListStore(), { userRoleIds: [ROLE], loaded: true })

const words = '今晚的月色很好，我们沿着河堤慢慢走回去吧。'

/** Chat messages as they arrive, `perPeer` with each of the peers. */
function conversationsOf(peers: number, perPeer: number, firstSequence: number): Map<string, Message[]> {
  return new Map(
    Array.from({ length: peers }, (_, peer) => {
      const account = `peer${peer}`
      const messages = Array.from({ length: perPeer }, (_, index): Message => {
        // The sequence decides id, random number and time: messages of one conversation lie a
        // minute apart, and those of neighbouring peers with the same sequence a second.
        const sequence = firstSequence + index
        const mine = index % 2 === 0
        // Peer 7 plays the role `b`, 30 zeros and 7. Own messages go from `ROLE` to it; for the
        // others the pair is turned round, in step with `from` and `to` of the message.
        const roles = [ROLE, `b${String(peer).padStart(31, '0')}`]
        const [from, to] = mine ? roles : roles.toReversed()
        return {
          ID: `${account}-${sequence}`,
          conversationID: `C2C${account}`,
          conversationType: 'C2C' as const,
          from: mine ? ME : account,
          to: mine ? account : ME,
          flow: mine ? ('out' as const) : ('in' as const),
          status: 'success' as const,
          type: 'TIMTextElem',
          payload: { text: words.slice(index % 10) },
          cloudCustomData: JSON.stringify({
            imMsgZovType: 1,
            fromRoleType: 1,
            extra: '{"type":"chatReferenceObj","chatReferenceObj":""}',
            fromUserRoleId: from,
            fromUserRoleName: '小雨',
            fromPid: '123456',
            fromUserNum: 7,
            toUserRoleId: to,
            toUserRoleName: '阿澈',
            toPid: '654321',
            toUserNum: 8,
            fromUserHeadIcon: 'https://pictures.example.com/role/head/2026/03/07/0123456789abcdef.png',
          }),
          sequence,
          random: (sequence * 7919) % 4_294_967_296,
          time: 1_700_000_000 + sequence * 60 + peer,
          isRevoked: false,
          fromServer: false,
        }
      })
      return [`C2C${account}`, messages]
    }),
  )
}

const rowsOf = (conversations: Map<string, Message[]>) =>
  [...conversations.values()].flat().map(message => messageRow(fromClient(message, ME)))

/** The rows in one statement and one transaction, without anything that the app adds. */
async function insertRaw(peers: number, perPeer: number, firstSequence: number) {
  const { tables } = signedInAccount()
  // Messages and rows are built before the clock starts, so only the batch is timed.
  const step = insertStep(tables, 'message', rowsOf(conversationsOf(peers, perPeer, firstSequence)), 'ignore')
  const start = performance.now()
  await tables.batch([step])
  return performance.now() - start
}

/** The longest time for which the page could not react while the work ran. */
async function longestBlock(work: () => Promise<unknown>) {
  let last = performance.now()
  let longest = 0
  const { port1, port2 } = new MessageChannel()
  // The channel sends itself a message over and over, and the longest gap between two is kept.
  // Work that holds the thread for 30 ms delays the next one as long. Timers would be coarser:
  // browsers hold nested ones back by about 4 ms.
  const tick = () => {
    longest = Math.max(longest, performance.now() - last)
    last = performance.now()
    port2.postMessage(0)
  }
  port1.onmessage = tick
  tick()
  await work()
  // Ends the loop, in which each message sends the next.
  port1.close()
  return longest
}

/** Messages as the messaging service brings them, those of each peer together. */
async function syncArrived(peers: number, perPeer: number, firstSequence: number) {
  const arrived = conversationsOf(peers, perPeer, firstSequence)
  const start = performance.now()
  const blocked = await longestBlock(async () => {
    for (const messages of arrived.values()) {
      await new Promise(resolve => setTimeout(resolve)) // each comes as an event of its own
      await syncMessagesFromIM(messages)
    }
  })
  return { time: performance.now() - start, blocked }
}

async function readNewest(peers: number, times: number) {
  const measured: number[] = []
  for (let index = 0; index < times; index++) {
    // With 100 peers, steps of 37 go 0, 37, 74, 11 and meet each peer once before any comes again,
    // so 300 reads ask for each conversation three times, never twice running.
    const sid = `R2R-${ROLE}-b${String((index * 37) % peers).padStart(31, '0')}`
    const start = performance.now()
    const { count } = await database.queryRecentnodelMessageList({ sid, limit: 20 })
    measured.push(performance.now() - start)
    // A conversation that is missing or too short could be read faster and flatter the figure, so
    // it stops the run.
    if (count !== 20) throw new Error(`${sid} has ${count} messages`)
  }
  return measured
}

/** In all conversations, for a word that is everywhere, here and there, or nowhere. */
async function search(peers: number, keyword: string) {
  const ids = Array.from({ length: peers }, (_, peer) => `R2R-${ROLE}-b${String(peer).padStart(31, '0')}`)
  const measured: number[] = []
  for (let index = 0; index < 10; index++) {
    const start = performance.now()
    await database.searchConversations({ ids, keyword, limit: 20 })
    measured.push(performance.now() - start)
  }
  return measured
}

async function countMessages() {
  const [row] = await database.executeSql_common(`select count(*) as count from ${database.t_message}${ME}`)
  return row!.count
}

const parts = { insertRaw, syncArrived, readNewest, search, countMessages }

declare global {
  // It has to be `var`: `let` or `const` would not add the name to the type of `globalThis`.
  var bench: typeof parts
}
globalThis.bench = parts
