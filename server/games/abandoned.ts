import { MINUTE } from '@/base/durations'
import { GameStatus } from '@/base/enums'
import type { Database } from '../database'
import { groupConversation } from '../messaging/log'
import type { World } from '../world'
import { endGame, playersOf, type Game } from './games'

/** In ms: so long a player may be out of reach, as in a lift, before the other one is told that the game is over. */
export const AWAY_FOR = 2 * MINUTE
/** In ms: where nobody has said, chosen or answered anything for so long, nobody plays any more. */
const IDLE_FOR = 15 * MINUTE

const isIdle = (database: Database, { id }: Game) =>
  !database.one(
    'select 1 from chatMessages where conversation = ? and time >= ?',
    ...[groupConversation(id), Math.floor((Date.now() - IDLE_FOR) / 1000)],
  )

/** Ends running games that a player has left without a word: with a dead phone, or no network. To be called regularly. */
export function abandonedGames({ database, messaging }: Pick<World, 'database' | 'messaging'>) {
  /** Since when somebody is missing, by game. After a restart of the services everybody has their time again. */
  let missing = new Map<string, number>()
  return () => {
    const now = Date.now()
    const online = new Set(messaging.online())
    const before = missing
    missing = new Map()
    for (const game of database.all<Game>(`select * from games where status = ${GameStatus.IN_PROGRESS}`)) {
      const isWhole = playersOf(database, game.id).every(({ userID }) => online.has(userID))
      const since = isWhole ? now : (before.get(game.id) ?? now)
      if (now - since >= AWAY_FOR || isIdle(database, game)) endGame({ database, messaging }, game, GameStatus.FINISHED)
      else if (!isWhole) missing.set(game.id, since)
    }
  }
}
