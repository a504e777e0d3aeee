/*
 * Ties a phone number, Weixin or QQ to the account and then brings the user store up to date. The
 * two outside accounts are asked for a credential first, and without one nothing happens. Each way
 * ends in `bind`, which takes a request already under way.
 */
import { commonApi } from '@/api'
import type { Reply } from '@/api/operation'
import type { UserInfo } from '@/api/records/account'
import { askOutsideAccount } from '@/core/login/outside-accounts'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'

/** Adds ways into the account. Whether one may take another's place is for the back end to say. */
export function useBindings() {
  const { setUser } = useUserStore()

  async function bind(request: Promise<Reply<UserInfo>>, success: string) {
    const { data } = await request
    // A reply without a user `id` still counts as success: the user info is synced instead, and
    // the toast comes even if that fails.
    if (data?.id) setUser(data)
    else await commonApi.syncUserInfoAggregate().catch(() => {})
    toast(success)
  }

  return {
    bindPhone: (proof: { phone: string; code: string; msgId: string }) =>
      bind(commonApi.bindPhoneWithSmsCode(proof), '手机号绑定成功'),

    async bindWeixin() {
      const answer = await askOutsideAccount<{ code: string }>('weixin', '绑定')
      if (answer) await bind(commonApi.bindWeixin({ code: answer.code }), '绑定微信成功')
    },

    async bindQQ() {
      const answer = await askOutsideAccount<{ accessToken: string; openId: string }>('qq', '绑定')
      if (!answer) return
      const { accessToken: loginToken, openId } = answer
      await bind(commonApi.bindQQ({ loginToken, openId }), '绑定QQ成功')
    },
  }
}
