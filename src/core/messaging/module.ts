import { $const } from '@/base/constants'
import { app, network, system } from '@/host/app'
import { http } from '@/host/http'
import { push } from '@/host/push'
import { createMessagingClient } from '@/messaging/client/client'
import type { ClientSettings } from '@/messaging/client/settings'
import { messageTypes } from '@/messaging/client/types'
import { SOCKET_PATH } from '@/messaging/client/wire'
import { messaging } from '@/messaging/current-client'
import { readPosition, storePosition } from '@/messaging/store/positions'
import { ensureTIMReady } from './connection'
import { mayReconnect } from './debug'

/** Only messages with a file need it. */
const media = () => import('./media')

export const clientSettings: ClientSettings = {
  url: ($const.wsUrl || $const.baseUrl) + SOCKET_PATH,
  device: system().deviceId,
  openSocket: http.socket,
  isOffline: () => !network.isConnected,
  onWake(wake) {
    app.onForeground(wake)
    network.onChange(({ isConnected }) => isConnected && wake())
  },
  lastEvent: {
    // Without a store the device has nothing: it gets everything, as a new one does.
    get: userID => readPosition(userID, 'events').catch(() => null),
    // If it can't be stored, some events only come again.
    set: (userID, number) => void storePosition(userID, 'events', number).catch(() => {}),
  },
  uploadFile: async (path, onProgress) => (await media()).uploadFile(path, onProgress),
  imageSize: async path => (await media()).imageInfo(path),
  videoFrame: async path => (await media()).firstFrame(path),
}

/** What the service needs to know of the phone makers' notifications; their own keys lie in the phone package. */
push.register({
  iosBusinessID: $const.iosBusinessID,
  huaweiBusinessID: $const.huaweiBusinessID,
  vivoBusinessID: $const.vivoBusinessID,
  oppoBusinessID: $const.oppoBusinessID,
  androidOPPOChannelID: 'IM',
  xiaomiBusinessID: $const.xiaomiBusinessID,
  meizuBusinessID: $const.meizuBusinessID,
  honorBusinessID: $const.honorBusinessID,
})

Object.assign(messaging, {
  client: createMessagingClient(clientSettings),
  ensureReady: async () => {
    if (mayReconnect()) await ensureTIMReady()
  },
})

/** The same state under its names on the global object, for the console and for pages of the operator. */
Object.defineProperties(globalThis, {
  $TUIKit: { get: () => messaging.client },
  tim: { get: () => messaging.client },
  $TIM: { get: () => ({ TYPES: messageTypes }) },
  $chat_SDKAppID: { get: () => $const.SDKAppID },
  $chat_userID: { get: () => messaging.userID },
  $chat_userSig: { get: () => messaging.userSig },
  $chat_isSDKReady: { get: () => messaging.isReady },
  $chat_isSDKReconnecting: { get: () => messaging.isReconnecting },
  $chat_ensureSDKReady: { get: () => messaging.ensureReady },
})
