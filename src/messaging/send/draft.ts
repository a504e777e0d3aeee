import type { Payload, SendOptions } from '../client/types'
import type { CheckedContent } from './content-check'
import type { SendContext } from './context'
import { speakerRole } from './custom-data'

/** Who a notification names: the sending role, and in groups the group. */
export interface PushNames {
  sender: string
  group?: string
}

/** What one kind of message sends. */
export interface Draft {
  /** Absent: a plain message of the conversation. */
  kind?: number
  /** Where the caller does not tell it. */
  roleType?: number
  element: 'Text' | 'Image' | 'Video' | 'Audio' | 'Custom'
  payload: Record<string, unknown>
  /** What the row shows while the message's file is still on the device. */
  localPayload?: Payload
  /** JSON text. */
  extra?: string
  push(names: PushNames): { title: string; description: string }
  check?: CheckedContent
  /** The messaging service leaves it to the back end's check. */
  skipsModeration?: boolean
  usageEvent?: string
  /** The text of a failure in place of the reason's; with an empty one the page tells it. */
  failure?: string
  /** For what may be sent only once, however often it is tried. */
  ID?: string
}

/** How the messaging service handles the message, and what a phone shows while the app is closed. */
export function sendOptions(draft: Draft, { fromRole, group }: SendContext): SendOptions {
  const sender = speakerRole(fromRole).userRoleName ?? ''
  const { title, description } = draft.push({ sender, group: group && (group.name ?? group.groupName ?? '') })
  return {
    offlinePushInfo: {
      title: title || '云栖屿',
      description,
      androidOPPOChannelID: 'IM',
      androidHonorImportance: 'NORMAL',
      extension: JSON.stringify({ entity: {} }),
    },
    ...(draft.skipsModeration && { messageControlInfo: { excludedFromContentModeration: true } }),
  }
}
