import type { Page } from '@/api/records/common'
import { createPagedList } from '@/base/paged-list'

const PAGE_SIZE = 10

/** A list whose rows have no ids: none of them changes, and they are read anew as a whole. */
export const listWithoutIds = <Row>(
  read: (at: { pageNum: number; pageSize: number }) => Promise<{ data: Page<Row> }>,
) =>
  createPagedList<Row & { place: string }>({
    idOf: ({ place }) => place,
    async load({ pageNum }) {
      const { data } = await read({ pageNum, pageSize: PAGE_SIZE })
      return { ...data, dataList: data.dataList?.map((row, index) => ({ ...row, place: `${pageNum}-${index}` })) }
    },
  })
