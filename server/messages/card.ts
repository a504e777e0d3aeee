import type { CustomMessageType as Kind } from '@/base/enums'
import type { ExtraOf } from '@/messages/kinds'
import type { Database } from '../database'
import { areAcquainted } from '../friends/acquaintance'
import { areFriends } from '../friends/friends'
import type { Sending } from '../messaging/back-end'

/** Between whom a card may go. Only what may go to anybody goes to a whole group, too. */
export const reaches = {
  anybody: () => true,
  /** Friends, and members of one group. */
  acquaintances: areAcquainted,
  friends: areFriends,
} satisfies Record<string, (database: Database, role: string, receiver: string) => boolean>

/** A card as the tables have it: what its sender says of a gift, a role or a post counts for nothing. */
export interface Card<K extends Kind> {
  between: keyof typeof reaches
  /** The fields that the kind leaves to the service; nothing when there is no such thing for this receiver. */
  tell: (sent: Partial<ExtraOf<K>>, sending: Sending, database: Database) => Partial<ExtraOf<K>> | undefined
  /** What the card tells of, by its ids: that is told by one message alone. Null: as often as one likes. */
  once: ((card: Partial<ExtraOf<K>>, receiver: string) => unknown[]) | null
  /** What has become of it by now. Null: nothing does. */
  state: ((card: Partial<ExtraOf<K>>, database: Database) => Partial<ExtraOf<K>>) | null
}
