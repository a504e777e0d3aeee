import { computed, ref } from 'vue'
import { userApi } from '@/api'
import type { Role, RoleCategory } from '@/api/records/role'
import { createPagedList, type PagedList } from '@/base/paged-list'
import { MINE, pagedBy, RECOMMENDED, useOwnRoles, type RoleTab } from '@/features/role-choice/use-own-roles'

type RoleList = PagedList<Role>

const LONG_PAGE = 20
/** Seven rows of the grid. */
const GRID_PAGE = 21
const MAX_RECOMMENDED = 150

interface Options {
  onlyMyRoles: boolean
  /** The own roles stand with those first that have no declaration on the partner square yet. */
  expandDeclarationRole: boolean
}

/** The tabs of the chooser with a list of roles for each, kept while the chooser is open. */
export function useRoleTabs({ onlyMyRoles, expandDeclarationRole }: Options) {
  const { ownRoles, myRoles, hasChoice } = useOwnRoles(expandDeclarationRole)
  const collections = pagedBy<RoleCategory>(LONG_PAGE, page => userApi.queryRoleCategoryCollectionList(page))

  const recommended = createPagedList<Role>({
    async load({ pageNum }) {
      const { data } = await userApi.queryRecommendTabRoleList({ pageNum, pageSize: GRID_PAGE })
      const room = MAX_RECOMMENDED - (pageNum - 1) * GRID_PAGE
      const dataList = (data?.dataList ?? []).slice(0, room)
      return { dataList, hasMore: dataList.length === GRID_PAGE && room > GRID_PAGE }
    },
  })
  const namedMyselfRoleInfo = computed(() => recommended.items.value.find(role => role.isNamedMyself))

  const collectionLists = new Map<string, RoleList>()
  function listOf({ id }: RoleTab) {
    if (id === RECOMMENDED.id) return recommended
    const list =
      collectionLists.get(id) ??
      pagedBy<Role>(GRID_PAGE, page => userApi.queryRoleListV2({ ...page, categoryType: 2, categoryCollectionId: id }))
    collectionLists.set(id, list)
    return list
  }

  const tabs = computed<RoleTab[]>(() => {
    if (onlyMyRoles) return [MINE]
    return [...(hasChoice.value ? [MINE] : []), RECOMMENDED, ...collections.items.value]
  })

  const activeTab = ref<RoleTab>()
  function select(tab: RoleTab) {
    activeTab.value = tab
    const list = tab.id === MINE.id ? ownRoles : listOf(tab)
    if (!list.items.value.length) void list.loadMore()
  }

  /** A failed request leaves its list to be asked for again; the others show. */
  async function start() {
    if (!onlyMyRoles) void recommended.loadMore()
    await Promise.all([ownRoles.loadMore(), !onlyMyRoles && collections.loadMore()])
    select(tabs.value[0]!)
  }

  const failedTabs = computed(() => [collections, ownRoles].filter(list => list.failed.value))
  /** What could not be read when the chooser opened: without it tabs are missing. */
  const retryTabs = () => failedTabs.value.forEach(list => void list.loadMore())

  return {
    tabs,
    activeTab,
    select,
    start,
    failedTabs,
    retryTabs,
    collections,
    ownRoles,
    myRoles,
    namedMyselfRoleInfo,
    listOf,
  }
}
