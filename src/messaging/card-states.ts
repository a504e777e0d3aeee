import { reactive } from 'vue'
import { session } from '@/api/session'
import { events } from '@/host/events'
import { tablesOf } from './store/user-tables'

// What has become of the offers behind cards, such as a red packet or an application, by the offer's id: one offer may
// stand in several messages, and a message that is fetched anew tells only what everybody may know.

export type Offer = 'redPacket' | 'bond' | 'bondRelease' | 'apprenticeship' | 'appearanceGift' | 'coCreation' | 'game'

/** Such as `isAccepted`: fields of the `extra` of its messages. */
type State = Record<string, unknown>

const known = reactive(new Map<string, State>())
const asked = new Set<string>()

const rowId = (offer: Offer, id: string) => `${offer}-${id}`
const keyOf = (offer: Offer, id: unknown) => `${session.userId()}-${rowId(offer, String(id))}`

/** What is known of an offer. Reactive. */
export const cardState = (offer: Offer, id: unknown): State | undefined => known.get(keyOf(offer, id))

/** Reads what the device has stored of an offer. */
export async function recallCard(offer: Offer, id: string) {
  const key = keyOf(offer, id)
  if (asked.has(key)) return
  asked.add(key)
  const tables = tablesOf(session.userId())
  const [row] = await tables.query<{ told: string }>(`select told from ${tables.table('cardstate')} where id = ?`, [
    rowId(offer, id),
  ])
  if (row) known.set(key, { ...JSON.parse(row.told), ...known.get(key) })
}

/** Keeps what the back end, or a message that the service has checked, tells of an offer. */
export async function noteCard(offer: Offer, id: string | undefined, changes: State) {
  if (!id) return
  const key = keyOf(offer, id)
  known.set(key, { ...known.get(key), ...changes })
  const tables = tablesOf(session.userId())
  await tables.query(
    `insert into ${tables.table('cardstate')} (id, told) values (?, ?)
     on conflict (id) do update set told = json_patch(told, excluded.told)`,
    [rowId(offer, id), JSON.stringify(changes)],
  )
}

/** Only the flags that are set: what was accepted or claimed never becomes open again. */
const happened = (state: object) => Object.fromEntries(Object.entries(state).filter(([, value]) => value === true))

/** May fail: the back end tells it again when the card is tapped. */
const note = (...told: Parameters<typeof noteCard>) => void noteCard(...told).catch(() => {})

events.on('RED_PACKET_CLAIM', (id, isExpired) => note('redPacket', id, happened({ isClaimed: true, isExpired })))
events.on('APPEARANCE_GIFT_CLAIM', id => note('appearanceGift', id, { isClaimed: true }))
events.on('RELATIONSHIP_APPLY_STATUS_CHANGED', (id, state) => note('bond', id, happened(state)))
events.on('RELATIONSHIP_CANCEL_STATUS_CHANGED', (id, state) => note('bondRelease', id, happened(state)))
events.on('APPRENTICE_APPLY_STATUS_CHANGED', (id, state) => note('apprenticeship', id, happened(state)))
events.on('COLLECTION_INVITE_STATUS_CHANGED', (id, state) => note('coCreation', id, happened(state)))
