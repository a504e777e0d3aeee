import { tablesOf } from './user-tables'

/**
 * How far the device has come: up to which of the messaging service's events, and when it last asked for friends. It is
 * stored in the same file as the rows that these have brought: when the device loses its last writes, it loses both,
 * and the rows come again.
 */
export type Progress = 'events' | 'friends'

export async function readPosition(userId: string, progress: Progress): Promise<number | null> {
  const tables = tablesOf(userId)
  const [row] = await tables.query(`select number from ${tables.table('progress')} where id = ?`, [progress])
  return row?.number ?? null
}

export async function storePosition(userId: string, progress: Progress, number: number) {
  const tables = tablesOf(userId)
  await tables.query(`insert or replace into ${tables.table('progress')} (id, number) values (?, ?)`, [
    progress,
    number,
  ])
}
