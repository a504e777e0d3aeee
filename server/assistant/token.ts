import { MINUTE } from '@/base/durations'
import { accountOfSignIn, digest } from '../accounts/accounts'
import { checkUserSig, issueUserSig } from '../messaging/signature'
import { createQuota } from '../quota'
import type { World } from '../world'

/** In ms. A token stands in an address, which others may note down: it opens one connection, at once or never. */
const LIFETIME = MINUTE

/** One for the messaging service is none for the assistant. */
const secretOf = ({ messagingSecret }: World['settings']) => `${messagingSecret}/assistant`

/** `login`: the token of the account's login. */
export const issueToken = ({ settings }: Pick<World, 'settings'>, userId: string, login: string) =>
  `${userId}.${issueUserSig(userId, digest(login), secretOf(settings), LIFETIME)}`

/** Tells by which sign-in somebody comes, null for a token that is wrong, old or used. */
export function createTokenReader({ database, settings }: Pick<World, 'database' | 'settings'>) {
  const isFirstUse = createQuota(1, LIFETIME)
  return (token: string) => {
    const end = token.indexOf('.')
    const userId = token.slice(0, end)
    const signed = end > 0 ? checkUserSig(userId, token.slice(end + 1), secretOf(settings)) : null
    if (!signed || accountOfSignIn(database, signed.signIn)?.id !== userId || !isFirstUse(token)) return null
    return { userId, signIn: signed.signIn }
  }
}
