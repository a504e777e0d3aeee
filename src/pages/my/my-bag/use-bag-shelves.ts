import { ref } from 'vue'
import { paymentApi, userApi } from '@/api'
import type { FestivePack, Item } from '@/api/records/item'
import { ItemQuality } from '@/base/enums'
import { useShelves } from '@/components/list/use-shelves'
import { refreshBagRedDots } from '@/core/unread-summary'
import { useRedDotStore } from '@/stores/red-dots'

export const BAG = 0
export const WALLET = 1

/** Packs are no items: they have a shelf of their own, at the end. */
const PACKS = 0
const FOR_TWO = 1

/** A pack as it stands among other things. */
const onShelf = (pack: FestivePack): FestivePack & Partial<Item> => ({
  ...pack,
  itemId: pack.id,
  type: PACKS,
  name: pack.packName || '未命名礼包',
  imageUrl: pack.discountImageUrl,
  isCanUse: 1,
  rarity: ItemQuality.RARE,
  label: pack.packType === FOR_TWO ? 'CP' : '单人',
})

async function readPacks() {
  const { data } = await paymentApi.getBoughtFestiveGiftList()
  return { dataList: data.dataList.map(onShelf) as Item[], hasMore: 0 }
}

/** In set-up: what is in the bag, by type; nothing of it is open while the wallet shows. */
export function useBagShelves() {
  const redDots = useRedDotStore()
  const half = ref(BAG)

  const shelves = useShelves<Item>({
    async load() {
      void refreshBagRedDots()
      const [{ data }, packs] = await Promise.all([userApi.getItemTypeList({ shopType: 3 }), readPacks()])
      const types = packs.dataList.length ? [...data.dataList, { type: PACKS, typeName: '礼包' }] : data.dataList
      return types.map(({ type, typeName }) => ({ type, title: typeName }))
    },
    read: async (type, pageNum) =>
      type === PACKS ? readPacks() : (await userApi.getMyBag({ type, pageNum, pageSize: 20 })).data,
    news: () => redDots.bagRedList,
    isHere: () => half.value === BAG,
  })
  return { ...shelves, half }
}
