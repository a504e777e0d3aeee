import type { ApplicationFlags } from '@/messages/kinds/bonds'

/** The word at a card's foot. "good": it has come to something, "over": it hasn't, and won't. */
export interface CardStatus {
  text: string
  tone?: 'good' | 'over'
}

interface Words {
  accepted?: string
  /** For who has asked in vain. */
  failed?: string
}

/** What has become of an application. Of several states the one that ends it counts. */
export function applicationStatus(
  state: ApplicationFlags & { isWaitingOthers?: boolean },
  isMe: boolean,
  { accepted = '绑定成功', failed = '绑定失败' }: Words = {},
): CardStatus {
  if (state.isEnded) return { text: '已失效', tone: 'over' }
  if (state.isExpired) return { text: '超时失效', tone: 'over' }
  if (state.isRefused) return { text: isMe ? failed : '已拒绝', tone: 'over' }
  if (state.isAccepted) return { text: accepted, tone: 'good' }
  if (state.isWaitingOthers) return { text: '等待其他同伴同意' }
  return isMe ? { text: '已发送' } : { text: '前往查看', tone: 'good' }
}
