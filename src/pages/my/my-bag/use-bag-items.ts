/*
 * Holds the bag entry being looked at and carries out what the user does with it. `show` sets the
 * entry and opens its view, and `step` goes through `show` again for a neighbour. Binding an item
 * and using a pack on the spot run through `useUp`, which closes the view and refreshes the
 * shelves afterwards. Using a single item or going to the store closes the view first and leads
 * elsewhere.
 */
import { ref, shallowRef } from 'vue'
import { paymentApi } from '@/api'
import type { FestivePack } from '@/api/records/item'
import { ItemType } from '@/base/enums'
import { useAction } from '@/components/controls/use-action'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import type { GivenItem } from '@/core/queries'
import { chooseReceiver } from '@/features/items/give-item'
import type { Thing } from '@/features/items/item-rules'
import { neighbourOf } from '@/features/items/neighbour'
import { useNewMarks } from '@/features/items/use-new-marks'
import { bindItem } from '@/features/items/wearing'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import type { useBagShelves } from './use-bag-shelves'

type Entry = Thing | FestivePack
const isPack = (entry: Entry): entry is FestivePack => 'packName' in entry

/** Neither a frame nor a bubble: nothing to see on a role before it is given. */
const UNSEEN = 3

/** In set-up: what the user looks at in the bag, and what becomes of it. */
export function useBagItems({ current, listOf, refresh }: ReturnType<typeof useBagShelves>) {
  const { userRole } = useUserStore()
  const { askConfirm } = usePageShell()
  const { look } = useNewMarks('bagRedList', () => current.value)
  const selected = shallowRef<Entry>()
  const isShown = ref(false)

  const { act } = useAction()
  const useUp = (request: () => Promise<unknown>) =>
    act(async () => {
      // If this throws, the two steps below are skipped: the view is left as it was and the
      // shelves are not refreshed.
      await request()
      isShown.value = false
      refresh()
    })

  async function bindNow(item: Thing) {
    isShown.value = false
    const content = `「${item.name}」将与${userRole.roleName}绑定，无法再给其他角色使用`
    if (await askConfirm({ title: '绑定当前角色', content, confirmText: '绑定' }))
      await useUp(async () => {
        await bindItem(item, userRole.id)
        toast(Number(item.type) === ItemType.HOUSE_FURNITURE ? '房屋道具绑定成功!' : '外观道具绑定成功!')
      })
  }

  async function openPack(pack: FestivePack) {
    // One item of another type is enough to need the page: types 1 and 3 lead there, while 3 and 3
    // are used at once for the current role. A pack without items is used at once too.
    if (pack.items.some(({ itemType }) => itemType !== UNSEEN)) {
      isShown.value = false
      return pages.open('pages/my/my-festive-gift-use', { item: pack })
    }
    await useUp(async () => {
      await paymentApi.useFestiveGift({ userRoleId: userRole.id, packId: pack.id, friendUserRoleId: '' })
      toast('使用成功')
    })
  }

  function show(entry: Entry) {
    selected.value = entry
    isShown.value = true
    look(entry)
  }

  function use(entry: Entry) {
    // Has to come first, as everything below treats the entry as a single item.
    if (isPack(entry)) return openPack(entry)
    isShown.value = false
    if (Number(entry.type) === ItemType.RELATIONSHIP_CARD) return chooseReceiver(entry)
    return pages.open('pages/my/my-prop-confirm', { item: entry as GivenItem })
  }

  return {
    selected,
    isShown,
    show,
    bindNow,
    use,
    /** Nobody opens a pack before they have seen what it holds. */
    useFromShelf: (entry: Entry) => (isPack(entry) ? show(entry) : use(entry)),
    // With `||`, the type 0 that packs carry on their shelf falls back to gifts, just as a missing
    // type does.
    openStore({ type, itemId }: Thing = {}) {
      isShown.value = false
      return pages.open('pages/common/prop-store', { type: type || ItemType.GIFT, itemId })
    },
    step(by: 1 | -1) {
      // Needs a selected entry and an open shelf; without a neighbour the present entry stays.
      const next = neighbourOf(selected.value as Thing, listOf(current.value!).items.value, by)
      if (next) show(next)
    },
  }
}
