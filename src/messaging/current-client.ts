import type { MessagingClient } from './client/types'

/** The app's one messaging client. Core makes it and puts it here, where sync and senders find it. */
export const messaging: { client?: MessagingClient } = {}
