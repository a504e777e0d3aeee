import type { KindMessage, LinePart } from '../kind'

export const orPeer = (roleName: unknown) => (roleName as string) || '对方'
export const withPid = (roleName: unknown, pid: unknown) => orPeer(roleName) + (pid ? `(${pid})` : '')

export const sender = ({ meta }: KindMessage) => orPeer(meta.fromUserRoleName)
export const receiver = ({ meta }: KindMessage) => orPeer(meta.toUserRoleName)

/** Whether there is anything in what a message carries. */
export const isReadable = ({ extra }: KindMessage) => Object.keys(extra).length > 0

/** What was given, as its three readers see it. */
export const given = <Extra extends object>(thing: (message: KindMessage<Extra>) => string | undefined) => {
  const told = (words: (message: KindMessage<Extra>) => string) => (message: KindMessage<Extra>) => {
    const name = thing(message)
    return name && `${words(message)} ${name}`
  }
  return {
    sent: told(message => `送给${receiver(message)}`),
    received: told(() => '送给你'),
    inGroup: told(() => '送出'),
  }
}

export const strong = (text: string): LinePart => ({ text, emphasis: true })
export const line = (...parts: (string | LinePart)[]) =>
  parts.map(part => (typeof part === 'string' ? { text: part } : part)).filter(({ text }) => text)

/** The two sides of a notice, as its reader names them. */
export interface Sides {
  own: boolean
  actor: string
  other: string
  agreed: string
}

export const sidesOf = (message: KindMessage, own: boolean): Sides => ({
  own,
  actor: own ? '你' : sender(message),
  other: own ? receiver(message) : '你',
  agreed: own ? '同意了' : '同意',
})
