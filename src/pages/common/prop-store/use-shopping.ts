import { ref, shallowRef } from 'vue'
import { beginWait } from '@/base/delays'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { chooseReceiver } from '@/features/items/give-item'
import { isCard, type Thing } from '@/features/items/item-rules'
import { neighbourOf } from '@/features/items/neighbour'
import { coinOf, priceOf } from '@/features/payment/coins'
import { buy, cover } from '@/features/payment/buy'
import { buyItem } from '@/features/payment/deeds'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'

/** In set-up: what the user looks at in the store, and what becomes of it. */
export function useShopping() {
  const { askConfirm } = usePageShell()
  const own = page()
  const selected = shallowRef<Thing>()
  /** Its own dialog, and the one that tells what became of it. */
  const dialog = ref<'detail' | 'bought'>()

  async function purchase(item: Thing, again: string) {
    const { itemId, type, name } = item
    const { outcome } = await buy(priceOf(item), agreed => buyItem({ num: 1, itemId, type, ...agreed }, { name }), own)
    if (outcome === 'recharged') toast(`充值成功，请重新${again}`)
    return outcome === 'bought'
  }

  async function buySelected() {
    const item = selected.value
    if (!item || !(await purchase(item, '购买'))) return
    if (dialog.value === 'detail' && selected.value === item) dialog.value = 'bought'
  }

  /** Cards are given with an application, so they are bought before; for anything else its letter pays. */
  async function send(item: Thing) {
    if (isCard(item)) {
      const { price, currencyType } = priceOf(item)
      const content = `赠送前需要先购买「${item.name}」，将花费${price}${coinOf(currencyType).alt}`
      if (!(await askConfirm({ title: '购买并赠送', content, confirmText: '购买' }))) return
      const isOnTime = beginWait()
      if (!(await purchase(item, '赠送')) || !isOnTime()) return
      toast('购买成功~请选择赠送好友')
    } else {
      const covered = await cover(priceOf(item), own)
      if (covered !== 'pay') return covered.outcome === 'recharged' && toast('充值成功，请重新赠送')
    }
    void chooseReceiver(item, own)
  }

  return {
    selected,
    dialog,
    buySelected,
    send,
    show(item: Thing) {
      selected.value = item
      dialog.value = 'detail'
    },
    step(by: 1 | -1, among: Thing[]) {
      selected.value = neighbourOf(selected.value!, among, by) ?? selected.value
    },
  }
}
