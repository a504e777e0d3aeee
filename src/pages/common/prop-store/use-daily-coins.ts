import { computed, ref } from 'vue'
import { paymentApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import { ItemType } from '@/base/enums'
import { useAction } from '@/components/controls/use-action'
import { DAILY_COINS, type Thing } from '@/features/items/item-rules'
import { refreshBalances } from '@/features/payment/balances'
import { toast } from '@/host/notices'

/** The free 云栖币 of each day, which stand among the gifts until they are claimed. */
export function useDailyCoins() {
  /** 0: nothing to claim. */
  const count = ref(0)
  const isClaimed = ref(false)
  const { act, isBusy } = useAction()

  async function load() {
    const reply = await paymentApi.getDailyZudizuvodCoin().catch(() => undefined)
    if (!reply?.data) return
    count.value = reply.data.claimed ? 0 : reply.data.dailyQib
    isClaimed.value = false
  }

  const item = computed<Thing | undefined>(() =>
    count.value
      ? {
          itemId: DAILY_COINS,
          type: ItemType.GIFT,
          name: '云栖币',
          imageUrl: '/static/my/qib.png',
          desc1: `每日可免费领取${count.value}个`,
          hasNew: 1,
          isClaimed: isClaimed.value,
          isClaiming: isBusy.value,
        }
      : undefined,
  )

  /** Answers whether they are the user's now. */
  async function claim() {
    if (isClaimed.value) return false
    await act(async () => {
      try {
        await paymentApi.claimDailyZudizuvodCoin()
      } catch (failure) {
        // It may have been claimed on another device.
        if (isAnswer(failure)) void load()
        throw failure
      }
      isClaimed.value = true
      toast('领取成功~')
      void refreshBalances()
    })
    return isClaimed.value
  }

  return { item, load, claim }
}
