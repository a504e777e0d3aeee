/*
 * Loads the item types and the marks for new things, splits the types into two halves, and gives
 * each type a paged list. The chosen half decides the tabs, and the tab within it decides the
 * current type. Watching that type records which shelves were opened and clears marks on leaving.
 * Loading starts at once in set-up and can be repeated through load after a failure.
 */
import { computed, reactive, ref, watch } from 'vue'
import { userApi } from '@/api'
import type { Item, ItemTypeTab } from '@/api/records/item'
import { sameId } from '@/base/ids'
import { createPagedList, type PagedList } from '@/base/paged-list'
import { isAppearance } from '@/features/items/item-rules'
import { toast } from '@/host/notices'

const PROPS = 0
const APPEARANCE = 1
/** What the back end calls the halves of the store. */
const SHOP_TYPES = [1, 2]

/** In set-up: the two halves of the store with a shelf for each type of things. Begins with the wanted one. */
export function useShelves(wantedType: number) {
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const types = ref<ItemTypeTab[]>([])
  const news = ref<number[]>([])
  const half = ref(PROPS)
  const tab = ref(0)

  // The half follows from isAppearance alone, not from which of the two requests brought the type.
  const typesOf = (index: number) => types.value.filter(type => isAppearance(type) === (index === APPEARANCE))
  const hasNew = ({ type }: ItemTypeTab) => news.value.some(own => sameId(own, type))
  const tabs = computed(() =>
    typesOf(half.value).map(type => ({ ...type, title: type.typeName, hasNew: hasNew(type) })),
  )
  const halves = computed(() =>
    ['云栖商城', '装扮商城'].map((title, index) => ({ title, hasDot: typesOf(index).some(hasNew) })),
  )
  const current = computed(() => tabs.value[tab.value]?.type)

  /** Kept as long as the page, whichever half shows. */
  const shelves = new Map<number, PagedList<Item>>()
  // Made on the first call and kept in the map, so coming back to a tab finds the same list with
  // its loaded pages.
  function shelfOf(type: number) {
    const shelf =
      shelves.get(type) ??
      createPagedList<Item>({
        idOf: ({ itemId }) => itemId,
        load: async ({ pageNum }) => (await userApi.getShopItemList({ type, pageNum, pageSize: 20 })).data,
      })
    shelves.set(type, shelf)
    return shelf
  }

  const opened = reactive(new Set<number>())
  // The mark goes when the user leaves a type, not on entering it, so it stays visible while that
  // type is shown.
  watch(current, (type, left) => {
    if (type) opened.add(type)
    news.value = news.value.filter(own => !sameId(own, left))
  })

  async function load() {
    state.value = 'loading'
    // Not awaited: the shelves can show before the marks arrive, or without them.
    void userApi.shopTypeNew().then(
      ({ data }) => (news.value = data ?? []),
      () => {}, // no marks then
    )
    try {
      const replies = await Promise.all(SHOP_TYPES.map(shopType => userApi.getItemTypeList({ shopType })))
      types.value = replies.flatMap(({ data }) => data.dataList)
      // The half of the wanted type is tried first, and the other one only if that has no types.
      // If both are empty, PROPS is kept.
      const asked = isAppearance({ type: wantedType }) ? [APPEARANCE, PROPS] : [PROPS, APPEARANCE]
      half.value = asked.find(index => typesOf(index).length) ?? PROPS
      // findIndex gives -1 for a type that isn't in this half, and Math.max turns that into the
      // first tab.
      tab.value = Math.max(
        0,
        typesOf(half.value).findIndex(({ type }) => sameId(type, wantedType)),
      )
      state.value = 'loaded'
    } catch {
      state.value = 'failed'
    }
  }
  void load()

  return {
    ...{ state, load, halves, tabs, tab, current, shelfOf },
    half: computed({
      get: () => half.value,
      // An empty half is refused with a notice. Otherwise the tab returns to 0, since an index
      // from the other half could point past the end.
      set(index) {
        if (!typesOf(index).length) return toast('暂无可用分类~')
        half.value = index
        tab.value = 0
      },
    }),
    /** It is read when it is first looked at. */
    isOpen: (type: number) => opened.has(type),
  }
}
