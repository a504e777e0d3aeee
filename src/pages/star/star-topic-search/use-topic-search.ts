import { computed, onUnmounted, ref, shallowRef, watch } from 'vue'
import { starApi } from '@/api'
import { createPagedList } from '@/base/paged-list'
import { createDebounce } from '@/base/timing'
import { topicName } from '@/base/topic-name'

const TOPICS = 1
const SUGGESTED = 5
const PAUSE = 300

/** Topics by their names: some while the user types, all of them after a search. */
export function useTopicSearch() {
  const text = ref('')
  const typed = computed(() => topicName(text.value))
  /** What the results belong to; empty while the user types. */
  const searched = ref('')
  const suggestions = shallowRef<string[]>([])
  /** Told for certain: no topic is called so. */
  const hasNone = ref(false)
  const pause = createDebounce()
  onUnmounted(pause.cancel)

  const results = createPagedList<{ name: string; count: number }>({
    idOf: ({ name }) => name,
    async load({ pageNum }) {
      const { data } = await starApi.searchPost({ keyword: searched.value, type: TOPICS, pageNum, pageSize: 20 })
      return data?.find(({ type }) => type === TOPICS)?.items
    },
  })

  async function suggest() {
    const keyword = typed.value
    const reply = await starApi
      .suggestTopic({ keyword, type: TOPICS, pageNum: 1, pageSize: SUGGESTED })
      .catch(() => null)
    // An answer to an earlier word is no help any more.
    if (keyword !== typed.value || searched.value) return
    suggestions.value = (reply?.data ?? []).slice(0, SUGGESTED).map(({ topic }) => topic)
    hasNone.value = !!reply && !suggestions.value.length
  }

  watch(typed, keyword => {
    if (keyword === searched.value) return
    searched.value = ''
    suggestions.value = []
    hasNone.value = false
    pause.cancel()
    if (keyword) pause(suggest, PAUSE)
  })

  function search(wanted: string) {
    const keyword = topicName(wanted)
    if (!keyword) return
    pause.cancel()
    text.value = searched.value = keyword
    results.clear()
    void results.refresh()
  }

  /** To other topics for the same word. */
  function leaveResults() {
    searched.value = ''
    suggestions.value = []
    void suggest()
  }

  return { text, typed, searched, suggestions, hasNone, results, search, leaveResults }
}
