import type { AppEvents } from '@/base/app-events'
import type { ApprenticeApplyExtra } from '@/messages/kinds/apprenticeship'

/** A role that wants a master, with the message that has brought its application. */
export type ApprenticeApplication = AppEvents['RECEIVE_APPRENTICE_APPLY'][0]

const SENT = 2
export const isSent = ({ msgType }: Pick<ApprenticeApplication, 'msgType'>) => msgType === SENT

/** What has become of it, in words for who looks at it; nothing as long as it is open. */
export function outcomeOf(state: Partial<ApprenticeApplyExtra>, isSent: boolean) {
  if (state.isEnded) return '已失效'
  if (state.isExpired) return '已超时失效'
  if (state.isRefused) return isSent ? '绑定失败' : '你已拒绝'
  return ''
}
