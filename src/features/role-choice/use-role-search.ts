/*
 * Turns typed or submitted words into a paged list of roles and keeps a history for each user.
 * `keyword` is the one source: `wanted` trims it, and `results` reads `wanted` for each page it
 * loads. Typing asks after a pause, while `search` asks at once and is the only one to add to the
 * history.
 */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { userApi } from '@/api'
import type { Role } from '@/api/records/role'
import { session } from '@/api/session'
import { createPagedList } from '@/base/paged-list'
import { ownKey } from '@/base/storage-keys'
import { createDebounce } from '@/base/timing'
import { storage } from '@/host/storage'

const historyKey = () => ownKey`role_search_history_${session.userId()}`
const HISTORY_LENGTH = 10
const TYPING_PAUSE = 300
const PAGE_SIZE = 20

/**
 * Storage may hold anything, so entries that are no strings are dropped: `[7, '灯', null]` gives
 * `['灯']`.
 */
const readHistory = () => storage.list<unknown>(historyKey()).filter(entry => typeof entry === 'string')

/** Searches the catalogue while the user types, and remembers what was searched for on purpose. */
export function useRoleSearch(onSearch: (keyword: string) => void) {
  const keyword = ref('')
  const wanted = computed(() => keyword.value.trim())
  const history = ref(readHistory())

  const results = createPagedList<Role>({
    async load({ pageNum }) {
      const { data } = await userApi.queryRoleListV2({ keywords: wanted.value, pageNum, pageSize: PAGE_SIZE })
      const dataList = data?.dataList ?? []
      // A full page counts as a sign of more, so exactly 20 matches cost one further, empty read.
      return { dataList, hasMore: dataList.length === PAGE_SIZE }
    },
  })

  const afterTyping = createDebounce()
  onScopeDispose(() => {
    afterTyping.cancel()
    results.clear()
  })

  // Runs synchronously so that old results vanish with the first changed character and `search`
  // can cancel the timer started by its own assignment. Run later, it would clear the results that
  // `search` had just asked for and ask again after the pause.
  watch(
    keyword,
    () => {
      results.clear()
      afterTyping.cancel()
      if (wanted.value) afterTyping(results.refresh, TYPING_PAUSE)
    },
    { flush: 'sync' },
  )

  function search(text: string) {
    keyword.value = text
    // Needed although the watcher clears too: searching again for an unchanged text does not
    // trigger it.
    results.clear()
    afterTyping.cancel()
    if (!wanted.value) return
    // Taking out the same words before putting them in front keeps entries unique; the oldest
    // beyond ten is cut off.
    history.value = [wanted.value, ...history.value.filter(entry => entry !== wanted.value)].slice(0, HISTORY_LENGTH)
    storage.set(historyKey(), history.value)
    onSearch(wanted.value)
    void results.refresh()
  }

  return {
    keyword,
    wanted,
    history,
    results,
    search,
    restart() {
      // Through the watcher this also clears the results and cancels a pending request timer.
      keyword.value = ''
      history.value = readHistory()
    },
    clearHistory() {
      history.value = []
      storage.remove(historyKey())
    },
  }
}
