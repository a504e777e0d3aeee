import { isRecord, readExtra } from '@/base/read-extra'
import { tableOf } from '@/base/table-of'
import { messageTypes, type Payload } from '@/messaging/client/types'
import type { CloudCustomData } from '@/messages/kind'
import type { LogEntry } from './log'

// What messages may hold. Everybody who gets one walks through it, so nothing in it is of another type or nested deeply.

type Fields = Record<string, 'string' | 'number'>

const shapes: Record<string, Fields> = tableOf({
  [messageTypes.MSG_TEXT]: { text: 'string' },
  [messageTypes.MSG_CUSTOM]: { data: 'string', description: 'string', extension: 'string' },
  [messageTypes.MSG_SOUND]: { remoteAudioUrl: 'string', second: 'number' },
  [messageTypes.MSG_VIDEO]: { videoUrl: 'string', snapshotUrl: 'string' },
})
const picture: Fields = {
  type: 'number',
  sizeType: 'number',
  width: 'number',
  height: 'number',
  url: 'string',
  imageUrl: 'string',
}
const MOST_PICTURES = 9

/** The record with these fields alone; null when one has the wrong type. What is missing is empty. */
function shaped(fields: Fields, value: unknown) {
  if (!isRecord(value)) return null
  const entries = Object.entries(fields).map(([name, type]) => [name, value[name] ?? (type === 'string' ? '' : 0)])
  return entries.every(([name, found]) => typeof found === fields[name]) ? Object.fromEntries(entries) : null
}

/** What a client sends as the payload of this type; null when it is none. */
export function checkedPayload(type: string, payload: unknown): Payload | null {
  if (type !== messageTypes.MSG_IMAGE) return shapes[type] ? shaped(shapes[type], payload) : null
  const list: unknown = isRecord(payload) && payload.imageInfoArray
  if (!Array.isArray(list) || list.length > MOST_PICTURES) return null
  const imageInfoArray = list.flatMap(entry => shaped(picture, entry) ?? [])
  return imageInfoArray.length && imageInfoArray.length === list.length ? ({ imageInfoArray } as Payload) : null
}

const parse = (text: string): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** A stored payload; one that was never well-formed reads as empty. */
export function payloadOf({ type, payload }: { type: string; payload: string }): Payload {
  const stored = parse(payload)
  if (type === messageTypes.MSG_GROUP_TIP) return stored as Payload // the service's own
  const empty = type === messageTypes.MSG_IMAGE ? { imageInfoArray: [] } : shaped(shapes[type] ?? {}, {})
  return checkedPayload(type, stored) ?? (empty as Payload)
}

const DEEPEST = 200

/** Counts brackets, in plain and in encoded JSON. Those inside texts count too: nobody writes so many. */
function isShallow(text: string) {
  let depth = 0
  for (const [sign] of text.matchAll(/[[\]{}]|%[57][bd]/gi)) {
    depth += /[[{]|b$/i.test(sign) ? 1 : -1
    if (depth > DEEPEST) return false
  }
  return true
}

/** The flat record beside a message's content; null when it is none. What a kind carries is a JSON text in its `extra`. */
export function checkedData(customData: string): CloudCustomData | null {
  if (!isShallow(customData)) return null
  const data = readExtra(customData)
  return Object.values(data).some(value => typeof value === 'object' && value !== null) ? null : data
}

/** The stored text; one that was never well-formed reads as empty. */
export const customDataOf = ({ customData }: { customData: string }) => (checkedData(customData) ? customData : '')

/** A message as an account may read it: what was taken back says nothing any more, save to who had said it. */
export const readableBy = (userID: string, entry: LogEntry): LogEntry =>
  entry.revokedBy === null || entry.sender === userID
    ? entry
    : { ...entry, payload: '', customData: JSON.stringify({ ...checkedData(entry.customData), extra: '{}' }) }
