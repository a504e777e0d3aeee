import { computed, ref, shallowRef } from 'vue'
import { userApi } from '@/api'
import type { Role, RoleCategory } from '@/api/records/role'
import type { PagedList } from '@/base/paged-list'
import { MINE, pagedBy, RECOMMENDED, type RoleTab } from '@/features/role-choice/use-own-roles'

const PAGE = 20

/** Kinds of works, the works of the chosen one, and the roles of each work, kept while the chooser is open. */
export function useRoleCategories() {
  const categories = shallowRef<RoleCategory[]>([])
  const category = shallowRef<RoleTab>()
  const works = shallowRef<RoleCategory[]>([])
  const work = shallowRef<RoleCategory>()
  /** What is asked for again at a retry. */
  const failed = ref<'categories' | 'works'>()

  const read = async (level: 1 | 2, parentId?: string) =>
    (await userApi.queryRoleCategoryList({ level, parentId })).data.dataList

  async function readCategories() {
    failed.value = undefined
    await read(1).then(
      list => (categories.value = list),
      () => (failed.value = 'categories'),
    )
  }

  async function choose(next: RoleTab) {
    failed.value = undefined
    category.value = next
    works.value = []
    work.value = undefined
    if (next.id === MINE.id || next.id === RECOMMENDED.id) return
    const list = await read(2, next.id).catch(() => undefined)
    if (category.value !== next) return
    if (!list) return void (failed.value = 'works')
    works.value = list
    work.value = list[0]
  }

  const lists = new Map<string, PagedList<Role>>()
  const roles = computed(() => {
    const isRecommended = category.value?.id === RECOMMENDED.id
    const id = isRecommended ? RECOMMENDED.id : work.value?.id
    if (!id) return undefined
    const list =
      lists.get(id) ??
      pagedBy<Role>(PAGE, page =>
        isRecommended ? userApi.recommendRoles(page) : userApi.queryRoleListV2({ ...page, categoryId2: id }),
      )
    lists.set(id, list)
    if (!list.items.value.length) void list.loadMore()
    return list
  })

  return { categories, category, works, work, roles, failed, readCategories, choose }
}
