import { shallowReactive } from 'vue'
import type { Message, MessagingClient } from './client/types'

/** The app's one messaging client and how it stands. Core makes it and puts it here, where sync and senders find it. */
export const messaging = shallowReactive({
  client: undefined as MessagingClient | undefined,
  /** Messages can be sent. */
  isReady: false,
  isReconnecting: false,
  /** The account of the latest login. */
  userID: '',
  userSig: '',
  /** Answers those of the received messages that belong in a conversation; the rest only steers the app. */
  keep: (messages: Message[]) => messages,
  /** Awaited before every send: resolves once the client is ready, after a new login where one is needed. */
  ensureReady: () => Promise.reject<void>(new Error('The messaging client is not set up')),
})
