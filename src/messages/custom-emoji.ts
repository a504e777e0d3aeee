import { readExtra, readLoose } from '@/base/read-extra'

const CUSTOM_EMOJI = 'customEmoji'

/** Whether a stored message is a picture of the user's own emoji. */
export function isCustomEmoji({ payload, extra }: { payload?: unknown; extra?: unknown }) {
  const content = (typeof payload === 'string' ? readLoose(payload) : payload) as any
  if (content?.data === CUSTOM_EMOJI) return true
  // Rows from the back end's history hold the content as a list.
  const listed = Array.isArray(content) ? content[0]?.MsgContent : undefined
  return (listed?.Data || listed?.data || readExtra(extra).type) === CUSTOM_EMOJI
}
