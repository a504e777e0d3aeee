import { ref } from 'vue'
import { session } from '@/api/session'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'

interface Closing {
  /** Since when the group had been listed. */
  hotTime: string
  /** The user has closed the banner. */
  ready: boolean
}

/** A group that the whole app talks about says so, until the user has closed the banner or it is listed anew. */
export function useHotMark(groupId: string) {
  const key = ownKey`${session.userId()}_hotGroup`
  const isHot = ref(false)
  const showsBanner = ref(false)

  function write(closing?: Closing) {
    const { [groupId]: _, ...others } = storage.record<Closing>(key)
    const all = closing ? { ...others, [groupId]: closing } : others
    if (Object.keys(all).length) storage.set(key, all)
    else storage.remove(key)
  }

  return {
    isHot,
    showsBanner,

    tell(isListed: boolean, hotTime = '') {
      isHot.value = isListed
      const known = storage.record<Closing>(key)[groupId]
      const isNew = !known || Date.parse(known.hotTime) < Date.parse(hotTime)
      showsBanner.value = isListed && (isNew || !known.ready)
      if (!isListed) write()
      else if (isNew) write({ hotTime, ready: false })
    },

    close() {
      showsBanner.value = false
      const known = storage.record<Closing>(key)[groupId]
      if (known) write({ ...known, ready: true })
    },
  }
}
