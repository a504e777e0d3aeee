import { phone } from './phone'
import { onPhone, tellPhone } from './shell'

export interface PushChannel {
  id: string
  name: string
  description?: string
  importance?: number
  enableLights?: boolean
  enableVibration?: boolean
}

/** Notifications while the app is closed. A browser has none. */
export const push = {
  register: (ids: Record<string, unknown>) => tellPhone('push.register', [ids]),

  status: () => onPhone('push.status', [], () => 'unavailable'),

  /** The content of the notification is unused: a tap opens the entry page. */
  onTap: phone.pushTap.on,

  /** The address of this device for notifications; may be missing. */
  clientInfo: () => onPhone('push.clientInfo', [], () => undefined),

  /** Android sorts notifications by channel. */
  createChannel: (channel: PushChannel) => tellPhone('push.createChannel', [channel]),
}
