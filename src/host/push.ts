import { phone } from './phone'
import { played } from './stand-in'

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
  async register(_settings: Record<string, unknown>) {},

  status: () => played('push.status', () => 'unavailable'),

  /** The content of the notification is unused: a tap opens the entry page. */
  onTap: phone.pushTap.on,

  /** The address of this device for notifications; may be missing. */
  clientInfo: () => played<string | undefined>('push.clientInfo', () => undefined),

  /** Android sorts notifications by channel. */
  async createChannel(_channel: PushChannel) {},
}
