import type { Group, Message } from '@/messaging/client/types'

// The way in for everything the messaging service delivers. The client counts an event as dealt with once its promise
// has settled.

export async function dispatchReceived(_messages: Message[]) {}

export async function dispatchRevoked(_messages: Message[]) {}

export async function dispatchModified(_messages: Message[]) {}

export async function dispatchGroupsUpdated(_groups: Group[]) {}
