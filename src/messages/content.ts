import { messageTypes } from '@/base/enums'
import { isRecord, readExtra } from '@/base/read-extra'
import { tableOf } from '@/base/table-of'

type Content = Record<string, any>

/** A sender may have put anything there: what is taken apart later is of the kind that it should be. */
export function soundContent(content: unknown): Content {
  const { text, imageInfoArray, ...rest } = readExtra(content)
  return {
    ...(text !== undefined && { text: typeof text === 'object' ? '' : String(text) }),
    ...(Array.isArray(imageInfoArray) && { imageInfoArray: imageInfoArray.filter(isRecord) }),
    ...rest,
  }
}

const withoutCapital = (key: string) =>
  key === key.toUpperCase() ? key.toLowerCase() : key[0]!.toLowerCase() + key.slice(1)

function withPlainKeys(value: any): any {
  if (Array.isArray(value)) return value.map(withPlainKeys)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, inner]) => [key && withoutCapital(key), withPlainKeys(inner)]),
  )
}

/** The back end numbers picture sizes from 1: original, bubble, small. */
const sizes: Record<number, number> = tableOf({ 1: 0, 2: 2, 3: 1 })

const picture = (entry: Content) => ({
  ...entry,
  ...(entry.sizeType === undefined && { type: sizes[entry.type] ?? entry.type, sizeType: entry.type }),
  imageUrl: entry.imageUrl ?? entry.url,
})

const asClient: Record<string, (content: Content) => Content> = tableOf({
  [messageTypes.MSG_IMAGE]: ({ imageInfoArray = [] }) => ({ imageInfoArray: imageInfoArray.map(picture) }),
  [messageTypes.MSG_SOUND]: ({ remoteAudioUrl, url }) => ({ remoteAudioUrl: remoteAudioUrl ?? url }),
  [messageTypes.MSG_VIDEO]: ({ snapshotUrl, thumbUrl }) => ({ snapshotUrl: snapshotUrl ?? thumbUrl }),
  [messageTypes.MSG_CUSTOM]: ({ description, desc, extension, ext }) => ({
    description: description ?? desc,
    extension: extension ?? ext,
  }),
})

/** The content of a message from the back end, whose keys are capitalised, in the form of the messaging client. */
export function clientContent(type: string, serverContent: unknown): Content {
  const content = soundContent(withPlainKeys(serverContent))
  return { ...content, ...asClient[type]?.(content) }
}
