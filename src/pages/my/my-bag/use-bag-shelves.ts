import { computed, ref, watch } from 'vue'
import { paymentApi, userApi } from '@/api'
import type { FestivePack, Item, ItemTypeTab } from '@/api/records/item'
import { ItemQuality } from '@/base/enums'
import { sameId } from '@/base/ids'
import { createPagedList, type PagedList } from '@/base/paged-list'
import { refreshBagRedDots } from '@/core/unread-summary'
import { onShow } from '@/host/pages'
import { useRedDotStore } from '@/stores/red-dots'

export const BAG = 0
export const WALLET = 1

/** Packs are no items: they have a shelf of their own, at the end. */
const PACKS = 0
const FOR_TWO = 1

/** A pack as it stands among other things. */
const onShelf = (pack: FestivePack): FestivePack & Partial<Item> => ({
  ...pack,
  ...{ itemId: pack.id, type: PACKS, name: pack.packName || '未命名礼包', imageUrl: pack.discountImageUrl },
  ...{ isCanUse: 1, rarity: ItemQuality.RARE, label: pack.packType === FOR_TWO ? 'CP' : '单人' },
})

const PAGE = 20

function createShelf(type: number): PagedList<Item> {
  const shelf: PagedList<Item> = createPagedList<Item>({
    async load({ pageNum }) {
      if (type === PACKS) {
        const { data } = await paymentApi.getBoughtFestiveGiftList()
        return { dataList: data.dataList.map(onShelf) as Item[], hasMore: 0 }
      }
      // Read anew, it is as long as before, so that its reader stays where he is.
      const pageSize = pageNum === 1 ? Math.max(PAGE, shelf.items.value.length) : PAGE
      return (await userApi.getMyBag({ type, pageNum, pageSize })).data
    },
  })
  return shelf
}

/** In set-up: a shelf for each type of things, read when it is first looked at, and again after another page. */
export function useBagShelves() {
  const redDots = useRedDotStore()
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const types = ref<ItemTypeTab[]>([])
  const half = ref(BAG)
  const tab = ref(0)
  const isNew = ({ type }: ItemTypeTab) => redDots.bagRedList.some(own => sameId(own, type))
  const tabs = computed(() => types.value.map(type => ({ ...type, title: type.typeName, hasNew: isNew(type) })))
  /** Nothing while the wallet shows. */
  const current = computed(() => (half.value === BAG ? types.value[tab.value]?.type : undefined))

  const shelves = new Map<number, PagedList<Item>>()
  function shelfOf(type: number) {
    const shelf = shelves.get(type) ?? createShelf(type)
    shelves.set(type, shelf)
    return shelf
  }

  async function loadTypes() {
    state.value = 'loading'
    void refreshBagRedDots()
    const packs = shelfOf(PACKS)
    try {
      const [{ data }] = await Promise.all([userApi.getItemTypeList({ shopType: 3 }), packs.refresh()])
      types.value = [...data.dataList, ...(packs.items.value.length ? [{ type: PACKS, typeName: '礼包' }] : [])]
      state.value = 'loaded'
    } catch {
      state.value = 'failed'
    }
  }
  void loadTypes()

  /** What has been used, bought or given meanwhile shows when the shelf is looked at again. */
  const outdated = new Set<number>()
  const freshen = (type?: number) => type !== undefined && outdated.delete(type) && void shelfOf(type).refresh()
  function refresh() {
    for (const type of shelves.keys()) outdated.add(type)
    freshen(current.value)
  }

  watch(current, freshen)
  let isBack = false
  onShow(() => {
    if (isBack) refresh()
    isBack = true
  })

  return { half, state, loadTypes, tabs, tab, current, shelfOf, refresh }
}
