import { userApi } from '@/api'
import type { Gift } from '@/api/records/gift'
import { createPagedList } from '@/base/paged-list'
import { whenSignedOut } from '@/core/session'

const shelf = (tabType: 1 | 2 | 3 | 4, bag: { bagContainBond?: 1; bagOnlyMaster?: 1 } = {}) =>
  createPagedList<Gift>({
    load: async ({ pageNum }) => (await userApi.getGiftOverview({ tabType, pageNum, ...bag })).data,
  })

/** What the sheets of goods offer. Kept from one opening to the next, so that they have something to show at once. */
export const shelves = {
  礼物: shelf(1),
  羁绊: shelf(3),
  师徒: shelf(4),
  背包: shelf(2),
  背包与羁绊: shelf(2, { bagContainBond: 1 }),
  师徒背包: shelf(2, { bagOnlyMaster: 1 }),
}

whenSignedOut(() => Object.values(shelves).forEach(({ clear }) => clear()))
