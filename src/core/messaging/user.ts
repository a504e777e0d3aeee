import type { UserInfo } from '@/api/records/account'
import { events } from '@/host/events'

export type MessagingUser = Pick<UserInfo, 'id' | 'userSig'>

/** Who waits for the switch that was asked for last. */
export const suHolder = { resolver: null as ((outcome: 'done' | 'fail') => void) | null }

/** Logs the messaging client in as another account. Never rejects. */
export const switchIMUser = (user: MessagingUser) =>
  new Promise<'done' | 'fail'>(resolver => {
    suHolder.resolver = resolver
    events.emit('SWITCH_TIM_USER', user)
  })

/** For the switch that begins: hands over its caller, so that the next switch can't answer it. */
export function takeSwitchCaller() {
  const { resolver } = suHolder
  suHolder.resolver = null
  return resolver
}
