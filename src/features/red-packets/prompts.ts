import { createPrompt } from '@/core/prompts/prompt'
import type { PacketSource } from './packet-state'

export interface ShownPacket {
  sourceData: PacketSource
  /** A `PacketKind`. */
  type: 1 | 2
  /** Asks what has become of it since. */
  renew(): unknown
  /** The user wants it opened. */
  claim(): unknown
}

/** A red packet over the page in front. */
export const shownPacket = createPrompt<ShownPacket>()
