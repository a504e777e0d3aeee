/*
 * Builds a signed request from an operation and its arguments without sending it. GET carries the
 * arguments in the query, POST as JSON in the body, and paths that aren't plain carry them sealed
 * in one field.
 */
import type { Operation } from '@/api/operation'
import { isPlainPath, seal, SEALED_FIELD, sign, SIGNATURE_HEADER } from '@/api/wire'
import type { Settings } from './settings'

interface Sender extends Pick<Settings, 'signKey' | 'appId'> {
  token?: string
}

/** An operation as the app calls it: what `fetch` takes, save the host. */
export function callOf(
  { verb, path }: Operation<any, any>,
  args: Record<string, unknown>,
  { signKey, appId, token = '' }: Sender,
) {
  // Taken once, because sealing and signature must use the same time.
  const time = String(Date.now())
  const sent = isPlainPath(path) ? args : { [SEALED_FIELD]: seal(args, time, appId) }
  const query = verb === 'GET' ? `?${new URLSearchParams(sent as Record<string, string>)}` : ''
  return {
    address: path + query,
    method: verb,
    headers: { [SIGNATURE_HEADER]: sign(signKey, appId, time, token), ...(token && { Authorization: token }) },
    body: verb === 'POST' ? JSON.stringify(sent) : undefined,
  }
}
