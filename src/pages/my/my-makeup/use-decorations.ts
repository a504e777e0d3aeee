import { computed, ref } from 'vue'
import { userApi } from '@/api'
import type { Item } from '@/api/records/item'
import { sameId } from '@/base/ids'
import type { PagedList } from '@/base/paged-list'
import type { Thing } from '@/features/items/item-rules'
import { showWorn } from '@/features/items/wearing'
import { toast } from '@/host/notices'

/** Wearing it takes off what is worn. */
export const NOTHING = '-1'

/** What a role has of one type, what there is to have, and what it wears. */
export function useDecorations(type: number, userRoleId: string, list: PagedList<Item>) {
  const worn = computed(() => list.items.value.find(({ isUse }) => Number(isUse) === 1))
  const chosenId = ref<string>()
  /** Nothing at all can be chosen too. Until the user chooses, it is what the role wears. */
  const chosen = computed(() =>
    chosenId.value === NOTHING
      ? undefined
      : (list.items.value.find(({ itemId }) => sameId(itemId, chosenId.value)) ?? worn.value),
  )

  /** Without an item the role takes off what it wears. */
  async function wear(item?: Item) {
    await userApi.useDecorate({ type, userRoleId, shopItemId: item?.shopItemId ?? NOTHING })
    for (const listed of list.items.value) listed.isUse = listed === item ? 1 : 0
    if (item) item.hasNew = 0
    showWorn(userRoleId, type, item)
    toast('使用成功')
  }

  /** Its time has run out. */
  function lose(item: Thing) {
    list.items.value = list.items.value.filter(({ itemId }) => !sameId(itemId, item.itemId))
    showWorn(userRoleId, type)
  }

  return { worn, chosen, choose: (item?: Item) => (chosenId.value = item?.itemId ?? NOTHING), wear, lose }
}
