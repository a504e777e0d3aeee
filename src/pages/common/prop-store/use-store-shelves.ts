import { computed, ref, watch } from 'vue'
import { userApi } from '@/api'
import type { Item } from '@/api/records/item'
import { sameId } from '@/base/ids'
import { useShelves } from '@/components/list/use-shelves'
import { isAppearance } from '@/features/items/item-rules'
import { toast } from '@/host/notices'

const PROPS = 0
const APPEARANCE = 1
const halfOf = (shelf: { type: number }) => (isAppearance(shelf) ? APPEARANCE : PROPS)
/** What the back end calls the halves of the store. */
const SHOP_TYPES = [1, 2]

/** In set-up: the two halves of the store, each with its types of things. Begins with the wanted one. */
export function useStoreShelves(wantedType: number) {
  const half = ref(PROPS)
  const news = ref<number[]>([])

  const store = useShelves<Item>({
    async load() {
      void userApi.shopTypeNew().then(
        ({ data }) => (news.value = data ?? []),
        () => {}, // no marks then
      )
      const replies = await Promise.all(SHOP_TYPES.map(shopType => userApi.getItemTypeList({ shopType })))
      const types = replies.flatMap(({ data }) =>
        data.dataList.map(({ type, typeName }) => ({ type, title: typeName })),
      )
      const wanted = halfOf({ type: wantedType })
      half.value = types.some(shelf => halfOf(shelf) === wanted) ? wanted : 1 - wanted
      const here = types.filter(shelf => halfOf(shelf) === half.value)
      store.tab.value = Math.max(
        0,
        here.findIndex(({ type }) => sameId(type, wantedType)),
      )
      return types
    },
    read: async (type, pageNum) => (await userApi.getShopItemList({ type, pageNum, pageSize: 20 })).data,
    idOf: ({ itemId }) => itemId,
    news: () => news.value,
    isHere: shelf => halfOf(shelf) === half.value,
  })
  watch(store.current, (_, left) => (news.value = news.value.filter(own => !sameId(own, left))))

  const shelvesOf = (index: number) => store.shelves.value.filter(shelf => halfOf(shelf) === index)
  return {
    ...store,
    halves: computed(() =>
      ['云栖商城', '装扮商城'].map((title, index) => ({
        title,
        hasDot: shelvesOf(index).some(({ hasNew }) => hasNew),
      })),
    ),
    half: computed({
      get: () => half.value,
      set(index) {
        if (!shelvesOf(index).length) return toast('暂无可用分类~')
        half.value = index
        store.tab.value = 0
      },
    }),
  }
}
