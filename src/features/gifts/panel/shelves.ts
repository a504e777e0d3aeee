import { userApi } from '@/api'
import type { Gift } from '@/api/records/gift'
import { createPagedList } from '@/base/paged-list'
import { whenSignedOut } from '@/core/session'

const shelf = (tabType: 1 | 2 | 3, bagContainBond: 0 | 1 = 0) =>
  createPagedList<Gift>({
    load: async ({ pageNum }) => (await userApi.getGiftOverview({ tabType, pageNum, bagContainBond })).data,
  })

/** What the panel offers. Kept from one opening to the next, so that it has something to show at once. */
export const shelves = { 礼物: shelf(1), 羁绊: shelf(3), 背包: shelf(2), 背包与羁绊: shelf(2, 1) }

whenSignedOut(() => Object.values(shelves).forEach(({ clear }) => clear()))
