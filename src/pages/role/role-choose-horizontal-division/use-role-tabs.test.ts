import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { useRoleTabs } from './use-role-tabs'

/** A back end with so many own and recommended roles, and one collection. */
function answerWith({ own, recommended = 0 }: { own: number; recommended?: number }) {
  const pageOf =
    (count: number, kind: string) =>
    async ({ pageNum, pageSize }: any): Promise<any> => {
      const from = (pageNum - 1) * pageSize
      const length = Math.max(0, Math.min(pageSize, count - from))
      return {
        data: { dataList: Array.from({ length }, (_, index) => ({ id: `${kind}${from + index}`, name: kind })) },
      }
    }
  vi.spyOn(userApi, 'queryUserRoleListV2').mockImplementation(pageOf(own, 'own'))
  vi.spyOn(userApi, 'queryRecommendTabRoleList').mockImplementation(pageOf(recommended, 'recommended'))
  vi.spyOn(userApi, 'queryRoleCategoryCollectionList').mockImplementation(pageOf(1, 'collection'))
}

const open = (options = {}) => useRoleTabs({ onlyMyRoles: false, expandDeclarationRole: false, ...options })
const names = ({ tabs }: ReturnType<typeof open>) => tabs.value.map(({ name }) => name)

beforeEach(() => setActivePinia(createPinia()))

it.each([
  [1, {}, ['推荐', 'collection']],
  [2, {}, ['我的', '推荐', 'collection']],
  [1, { onlyMyRoles: true }, ['我的']],
])('with %i own roles and %j offers %j and opens the first', async (own, options, expected) => {
  answerWith({ own })
  const chooser = open(options)
  await chooser.start()
  expect([names(chooser), chooser.activeTab.value?.name]).toEqual([expected, expected[0]])
})

it('recommends 150 roles at most', async () => {
  answerWith({ own: 1, recommended: 400 })
  const { listOf, tabs } = open()
  const list = listOf(tabs.value[0]!)
  while (await list.loadMore());
  expect(list.items.value).toHaveLength(150)
})

it('opens on what can be read, and finds the missing tabs later', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  answerWith({ own: 2 })
  vi.mocked(userApi.queryUserRoleListV2).mockRejectedValueOnce(new Error('offline'))
  vi.mocked(userApi.queryRoleCategoryCollectionList).mockRejectedValueOnce(new Error('offline'))
  const chooser = open()
  await chooser.start()
  expect([names(chooser), chooser.activeTab.value?.name]).toEqual([['推荐'], '推荐'])
  chooser.retryTabs()
  await flushPromises()
  expect([names(chooser), chooser.activeTab.value?.name]).toEqual([['我的', '推荐', 'collection'], '推荐'])
})
