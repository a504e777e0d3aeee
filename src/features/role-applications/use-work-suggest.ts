import { computed, onUnmounted, ref, shallowRef, watch } from 'vue'
import { userApi } from '@/api'
import type { FictionWork } from '@/api/records/role'
import { createDebounce } from '@/base/timing'
import { toast } from '@/host/notices'
import type { Kind, RoleForm } from './form'

const WAIT = 300
/** So long a tap on a suggestion still finds it after the field has lost the focus. */
const FOCUS_KEPT = 150

const placeOf = ({ id3, level1Id, level1Name, level2Id, level2Name }: FictionWork) => ({
  workId: id3,
  category: level1Id ? { id: level1Id, name: level1Name } : null,
  category2: level2Id ? { id: level2Id, name: level2Name } : null,
})

/** In set-up: proposes known works while one is typed. Who names a new one says where it belongs. */
export function useWorkSuggest(form: RoleForm, kind: Kind) {
  const suggestions = shallowRef<FictionWork[]>([])
  const isFocused = ref(false)
  const isSearching = ref(false)
  /** The last word that an answer has come for. */
  const answered = ref('')
  const keyword = computed(() => form.work.trim())
  /** It was typed in full. */
  const isMeant = ({ name3 }: FictionWork) => name3.trim() === keyword.value
  const afterTyping = createDebounce()
  let latest = 0

  async function search() {
    const [mine, wanted] = [++latest, keyword.value]
    isSearching.value = true
    try {
      const { data } = await userApi.searchLevel3Category({ name: wanted, type: kind })
      if (mine !== latest) return
      suggestions.value = data.dataList?.filter(({ id3, name3 }) => id3 && name3) ?? []
      answered.value = wanted
      const exact = suggestions.value.find(isMeant)
      if (exact && !form.category) Object.assign(form, placeOf(exact))
    } catch {
      if (mine === latest) toast('作品联想失败，请重试')
    } finally {
      if (mine === latest) isSearching.value = false
    }
  }

  function forget() {
    latest++
    suggestions.value = []
    answered.value = ''
    isSearching.value = false
  }

  function type(text: string) {
    Object.assign(form, { work: text, workId: '', category: null, category2: null })
    forget()
    afterTyping(() => keyword.value && void search(), WAIT)
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  function focus(isNow: boolean) {
    clearTimeout(timer)
    if (isNow) isFocused.value = true
    else timer = setTimeout(() => (isFocused.value = false), FOCUS_KEPT)
  }
  onUnmounted(() => clearTimeout(timer))

  function choose(work: FictionWork) {
    Object.assign(form, { work: work.name3, ...placeOf(work) })
    forget()
    isFocused.value = false
  }

  // An application that is read back names its work by text alone.
  watch(
    () => [form.work, form.workId] as const,
    ([work, id]) => work && !id && !isFocused.value && !answered.value && void search(),
    { immediate: true },
  )

  return {
    suggestions: computed(() => (isFocused.value ? suggestions.value : [])),
    isSearching,
    /** Nobody knows this work: the user chooses its shelf. */
    isNewWork: computed(
      () =>
        Boolean(keyword.value) &&
        !form.workId &&
        !isFocused.value &&
        answered.value === keyword.value &&
        !suggestions.value.some(isMeant),
    ),
    type,
    focus,
    choose,
  }
}
