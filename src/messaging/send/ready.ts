import { $const } from '@/base/constants'
import { globalData } from '@/base/global-data'
import { toast } from '@/host/notices'
import { storage } from '@/host/storage'
import { MessagingError, messagingCodes } from '../client/types'
import { messaging } from '../current-client'

/** Developers may look at what happens while the client is not ready. */
const staysAsItIs = () => ['dev', 'test'].includes($const.env) && storage.get('timDebugDisableAutoReconnect') === true

/** Resolves when messages can go out; rejects without a network and when the account can't be logged in again. */
export async function awaitImSdkReady() {
  if (globalData.networkType === 'none') throw new MessagingError(messagingCodes.NO_CONNECTION, 'No network')
  if (messaging.isReady || staysAsItIs()) return
  if (!messaging.isReconnecting) toast('聊天服务正在重连，请稍候')
  await messaging.ensureReady()
}
