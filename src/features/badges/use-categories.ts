import { computed, ref, watch } from 'vue'
import { createPagedList, type LoadedPage, type PagedList } from '@/base/paged-list'

export interface Category {
  key: string
  title: string
  hasNews: boolean
}

interface Options<Item> {
  /** The category that holds everything: the first one. */
  all: string
  loadCategories: () => Promise<Category[]>
  load: (key: string, pageNum: number) => Promise<LoadedPage<Item>>
  idOf?: (item: Item) => unknown
}

/** In set-up: a list for each category, read when it is first opened. */
export function useCategories<Item>({ all, loadCategories, load, idOf }: Options<Item>) {
  const categories = ref<Category[]>([])
  const active = ref(0)
  const hasFailed = ref(false)

  const lists = new Map<string, PagedList<Item>>()
  function listOf(key: string) {
    const list = lists.get(key) ?? createPagedList<Item>({ load: ({ pageNum }) => load(key, pageNum), idOf })
    lists.set(key, list)
    return list
  }
  const key = computed(() => categories.value[active.value]?.key ?? all)
  const current = computed(() => listOf(key.value))
  watch(current, list => list.items.value.length || void list.loadMore(), { immediate: true })

  async function read() {
    hasFailed.value = false
    if (current.value.failed.value) void current.value.loadMore()
    try {
      categories.value = await loadCategories()
    } catch {
      hasFailed.value = !categories.value.length
    }
  }
  void read()

  return { categories, active, hasFailed, read, key, current, listOf }
}
