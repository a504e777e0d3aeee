import { guid } from '@/base/random-ids'
import { toast } from '@/host/notices'
import { request } from './http-client'
import type { Reply } from './operation'

/** So long a user takes a request without an answer for one that failed, and asks for the same again. */
const ASKED_AGAIN = 60_000

/** Ids of requests whose answer was lost, by what they asked for. */
const lost = new Map<string, string>()

/**
 * For what must not happen twice. The back end carries each `requestId` out once and keeps the answer: who asks for the
 * same after a lost one gets it.
 */
export async function requestOnce(
  verb: 'GET' | 'POST',
  path: string,
  parameters: Record<string, unknown> = {},
): Promise<Reply> {
  const wanted = JSON.stringify([path, parameters])
  const requestId = lost.get(wanted) ?? guid()
  lost.delete(wanted)
  try {
    return await request(verb, path, { ...parameters, requestId })
  } catch (failure) {
    const isRefusal = 'data' in (failure as Partial<Reply>)
    if (!isRefusal) {
      // Who pays waits to hear of it, even if the network was told to be away a moment ago.
      toast('网络波动...')
      lost.set(wanted, requestId)
      setTimeout(() => lost.get(wanted) === requestId && lost.delete(wanted), ASKED_AGAIN)
    }
    throw failure
  }
}
