import { tablesOf } from './user-tables'

// How far the messaging service's events are stored. It lies beside the rows that they have brought: whatever the device
// loses of its last writes, the position goes back with them, and the events come again.

const EVENTS = 'events'

export async function readEventPosition(userId: string): Promise<number | null> {
  const tables = tablesOf(userId)
  const [row] = await tables.query(`select number from ${tables.table('progress')} where id = ?`, [EVENTS])
  return row?.number ?? null
}

export async function storeEventPosition(userId: string, number: number) {
  const tables = tablesOf(userId)
  await tables.query(`insert or replace into ${tables.table('progress')} (id, number) values (?, ?)`, [EVENTS, number])
}
