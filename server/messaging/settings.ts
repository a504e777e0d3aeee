import { DAY, MINUTE } from '@/base/durations'

/** Times in milliseconds. */
export const defaultSettings = {
  /** Signs and checks `userSig`. */
  secret: '',
  /** How long its sender may revoke a message. */
  revokeWithin: 2 * MINUTE,
  sendLimit: { count: 40, within: 10_000 },
  /** Of payload and custom data together, in bytes. */
  maximumSize: 64 * 1024,
  /** Clients that were away longer find their messages in the lists. */
  keepEvents: 30 * DAY,
  /** To a client that has missed more, the service tells how its chats stand instead. */
  mostEvents: 100,
  /** Clients ping more often, even from a hidden page, whose timers browsers let run once a minute. */
  silenceLimit: 2.5 * MINUTE,
  /** In bytes: a client that asks for more than it takes in is cut off, or its answers would fill the memory. */
  mostUnread: 64 * 2 ** 20,
  /** How often expired signatures, silent clients and old events are looked for. */
  sweepEvery: 1_000,
}
export type MessagingSettings = typeof defaultSettings
