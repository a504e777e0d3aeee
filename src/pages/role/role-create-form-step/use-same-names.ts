import { onUnmounted, ref } from 'vue'
import { userApi } from '@/api'
import type { Role } from '@/api/records/role'
import { createPagedList } from '@/base/paged-list'

/** So many fit on one screen: then it is time that shows that they were seen. */
const FEW = 10
const SECONDS = 3

/** In set-up: the characters that have the name already. The user looks through them before asking for another one. */
export function useSameNames() {
  let name = ''
  const list = createPagedList<Role>({
    load: async ({ pageNum }) => (await userApi.findSameNamePageList({ keywords: name, pageNum, pageSize: 20 })).data,
  })
  const countdown = ref(0)
  const isAtEnd = ref(false)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onUnmounted(stop)

  function count() {
    countdown.value = SECONDS
    timer = setInterval(() => {
      countdown.value--
      if (countdown.value) return
      stop()
      isAtEnd.value = true
    }, 1000)
  }

  return {
    list,
    countdown,
    isAtEnd,
    /** Whether there are any. Without an answer nobody is held up. */
    async look(keyword: string) {
      stop()
      Object.assign(countdown, { value: 0 })
      isAtEnd.value = false
      name = keyword
      list.clear()
      if (!(await list.refresh()) || !list.items.value.length) return false
      if (list.items.value.length < FEW) count()
      return true
    },
    async reachEnd() {
      if (countdown.value) return
      if (list.finished.value) isAtEnd.value = true
      else await list.readOn()
    },
  }
}
