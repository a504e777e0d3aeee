import { paymentApi } from '@/api'
import type { PaymentCheck } from '@/api/records/wallet'
import type { Asker } from '@/core/prompts/prompt'
import { useUserStore } from '@/stores/user'
import { realName, tips, type RealNameRequest } from '../prompts'

/** Whether the user has given an identity that was accepted. */
async function askRealName(request: RealNameRequest, asker: Asker) {
  if (!(await realName.raise(request, asker))) return false
  const { user, setUser } = useUserStore()
  const { id } = user
  const reply = await paymentApi.getRealNameInfo().catch(() => undefined)
  if (reply?.data && user.id === id) setUser({ authStatus: reply.data.authStatus, isAdult: reply.data.isAdult })
  return true
}

function refuse(reason?: string) {
  void tips.raise({ content: reason || '当前无法支付，请稍后重试' })
  return false
}

const judge = ({ canPay, rejectReason }: Partial<PaymentCheck>) => canPay !== false || refuse(rejectReason)

async function checkAgain(orderPrice: number) {
  try {
    const { data } = await paymentApi.checkRealNameRequired({ orderPrice })
    return data.needRealNameAuth ? refuse('请先完成实名认证后再支付') : judge(data)
  } catch {
    return refuse('支付资格校验失败，请稍后重试')
  }
}

/**
 * Whether the user may pay so many yuan, which for some takes a verified identity first. The back end holds to the same
 * rules when the order is made, so a failed question keeps nobody.
 */
export async function checkAndVerifyRealName(orderPrice: number, asker: Asker) {
  if (useUserStore().user.isAdult === true) return true
  const reply = await paymentApi.checkRealNameRequired({ orderPrice }).catch(() => undefined)
  if (!reply?.data) return true
  if (!reply.data.needRealNameAuth) return judge(reply.data)
  return (await askRealName({ scene: 'recharge' }, asker)) && checkAgain(orderPrice)
}
