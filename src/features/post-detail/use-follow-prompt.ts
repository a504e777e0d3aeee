import { computed, onUnmounted, ref, watch } from 'vue'
import { userApi } from '@/api'
import type { Post } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { getDayStr } from '@/base/dates'
import { sameId } from '@/base/ids'
import { ownKey } from '@/base/storage-keys'
import { useAction } from '@/components/controls/use-action'
import { events } from '@/host/events'
import { onHide, onShow } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'

const READING_TIME = 10_000
const SHOWN_FOR = 10_000

/**
 * Who has read an essence post down to its comments is asked, once a day, to follow its author. `sawComments` tells that
 * they have come into sight.
 */
export function useFollowPrompt(post: () => Post | undefined, role: () => UserRole) {
  const store = useUserStore()
  const isShown = ref(false)
  const hasSeenComments = ref(false)
  const { act, isBusy } = useAction()
  let hasRead = false
  let left = READING_TIME
  let since = 0
  let reading: ReturnType<typeof setTimeout> | undefined
  let closing: ReturnType<typeof setTimeout> | undefined

  const suits = computed(() => {
    const { isGood, followStatus, userRole } = post() ?? {}
    const isStranger = userRole && !followStatus && !sameId(userRole.id, role().id)
    return Boolean(store.user.id && isGood && isStranger)
  })

  function close() {
    clearTimeout(closing)
    isShown.value = false
  }

  function offer() {
    const key = ownKey`${store.user.id}_postDetailFollowGuideDaily`
    const date = getDayStr()
    if (!hasRead || !hasSeenComments.value || !suits.value || storage.get(key)?.date === date) return
    storage.set(key, { date, shown: true })
    isShown.value = true
    closing = setTimeout(close, SHOWN_FOR)
  }

  function pause() {
    if (reading) left -= Date.now() - since
    clearTimeout(reading)
    reading = undefined
  }
  function resume() {
    if (hasRead || reading) return
    since = Date.now()
    reading = setTimeout(() => {
      hasRead = true
      offer()
    }, left)
  }
  onShow(resume)
  onHide(() => {
    pause()
    close()
  })
  onUnmounted(() => {
    pause()
    close()
  })
  watch([hasSeenComments, suits], offer)
  watch(suits, suits => suits || close())

  const follow = () =>
    act(async () => {
      const author = post()?.userRole.id
      if (!author) return
      const { id: by } = role()
      await userApi.userRoleFollow({ fromUserRoleId: by, toUserRoleId: author })
      events.emit('followStatusChanged', { userRoleId: author, action: 'follow', by })
      close()
    })

  return { isShown, isBusy, follow, close, sawComments: () => void (hasSeenComments.value = true) }
}
