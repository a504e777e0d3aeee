import type { AppEvents } from '@/base/app-events'
import type { BondApplyExtra } from '@/messages/kinds/bonds'

/** An offer to be bound, with the message that has brought it. */
export type BondOffer = AppEvents['RECEIVE_RELATIONSHIP_APPLY'][0]

const SENT = 2
export const isSent = ({ msgType }: Pick<BondOffer, 'msgType'>) => msgType === SENT

interface Viewer {
  isSent: boolean
  isGroup: boolean
  /** The viewer's role has agreed, others haven't yet. */
  hasAgreed?: boolean
}

/** What has become of an offer, in words for who looks at it; nothing while the viewer may answer. */
export function offerOutcome(state: Partial<BondApplyExtra>, { isSent, isGroup, hasAgreed }: Viewer) {
  if (state.isEnded) return '已失效'
  if (state.isExpired) return '已超时失效'
  if (state.isRefused) return isSent ? '绑定失败' : isGroup ? '该多人羁绊已被拒绝' : '你已拒绝'
  if (state.isAccepted) return '已绑定成功'
  if (isSent) return isGroup ? '等待其他同伴同意' : '等待对方处理'
  return isGroup && hasAgreed ? '你已同意，请等待其他同伴同意' : ''
}
