import { computed, reactive, shallowRef } from 'vue'
import { userApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import type { RoleCategory } from '@/api/records/role'
import { ROLE_CREATE_TYPE } from '@/base/enums'
import { useUserStore } from '@/stores/user'
import type { Area } from './lists'

/** Ids of categories of roles, and of works of fiction; none lets all through. */
export interface Selection {
  categories: string[]
  works: string[]
}

const none = (): Selection => ({ categories: [], works: [] })

/** In set-up: whose declarations each area shows. That of partners begins with roles like the current one. */
export function useRoleFilters() {
  const { userRole: me } = useUserStore()
  const selected = reactive<Record<Area, Selection>>({ kuolie: none(), apprentice: none() })

  const categories = shallowRef<RoleCategory[]>([])
  const works = computed(
    () => new Map(categories.value.flatMap(({ children }) => children).map(work => [work.id, work.name])),
  )

  let reading: Promise<void> | undefined
  /** Until it has succeeded once, each call tries again; lists show without the names of works. */
  const loadCategories = () =>
    (reading ??= userApi.queryRoleLevel1AndLevel3().then(
      ({ data }) => void (categories.value = data.dataList ?? []),
      () => void (reading = undefined),
    ))

  async function likeMine(): Promise<Selection> {
    if (!me.roleId) return none()
    const { type, category } = (await userApi.queryRoleDetail({ id: me.roleId })).data
    if (type !== ROLE_CREATE_TYPE.DERIVATIVE) return { categories: category?.id1 ? [category.id1] : [], works: [] }
    const { id1, id3 } = (await userApi.queryDeriveCategoryInfo({ id: me.roleId })).data
    return { categories: id1 ? [id1] : [], works: id3 ? [id3] : [] }
  }

  let isAdjusted = false
  let suggestion: Promise<void> | undefined
  /** Once, unless the user has chosen before. Who is like the current role must be known before anybody is shown. */
  const suggest = () =>
    (suggestion ??= likeMine().then(
      selection => void (isAdjusted || Object.assign(selected.kuolie, selection)),
      failure => {
        if (isAnswer(failure)) return // then all are shown
        suggestion = undefined
        throw failure
      },
    ))

  return {
    selected,
    categories,
    loadCategories,
    suggest,
    nameOfWork: (id: string) => works.value.get(String(id)) ?? '',
    select(area: Area, selection: Selection) {
      if (area === 'kuolie') isAdjusted = true
      Object.assign(selected[area], selection)
    },
    /** What a request for the area's lists carries. */
    asked(area: Area) {
      const { categories, works } = selected[area]
      return {
        characterCategory: categories.length ? categories : undefined,
        characterCategoryThree: works.length ? works : undefined,
      }
    },
  }
}
