import { onUnmounted, watch, type Ref } from 'vue'
import { commonApi } from '@/api'
import type { Post } from '@/api/records/post'
import { getDayStr } from '@/base/dates'
import type { PagedList } from '@/base/paged-list'
import { ownKey } from '@/base/storage-keys'
import { createThrottle } from '@/base/timing'
import { isOnTop, whenIdle } from '@/host/layout'
import { onHide, onShow } from '@/host/pages'
import { useUserStore } from '@/stores/user'
import { storage } from '@/host/storage'
import { likeGuide } from '@/features/posts/prompts'

/** Two posts make one report. */
const TOGETHER = 2
const LOOK_EVERY = 1500

/** What the back end has been told today, and what it is to hear next. */
let day = ''
let reported = new Set<string>()
let waiting: string[] = []

function report() {
  if (waiting.length < TOGETHER) return
  commonApi.eventInfo({ event: 'Article_show', bussinessIds: waiting }).catch(() => {})
  waiting.forEach(id => reported.add(id))
  waiting = []
}

/** Once a day, after so many posts, the user is reminded that authors are glad of a like. */
const GUIDE_AFTER = 10

/** Older records count otherwise. */
const VERSION = 2

interface Seen {
  version: number
  date: string
  postIds: string[]
  shown: boolean
}

function countForGuide(id: string) {
  const key = ownKey`${useUserStore().user.id}_starLikeGuideDaily`
  const stored: Partial<Seen> = storage.record(key)
  const today = getDayStr()
  const isOfToday = stored.date === today && (stored.version === VERSION || stored.shown)
  const { postIds = [], shown = false } = isOfToday ? stored : {}
  if (shown || postIds.includes(id)) return
  const seen = [...postIds, id]
  const isDue = seen.length >= GUIDE_AFTER
  storage.set(key, { version: VERSION, date: today, postIds: isDue ? [] : seen, shown: isDue })
  if (isDue) void likeGuide.raise({})
}

export function noteSeen(id: string) {
  const today = getDayStr()
  if (today !== day) {
    day = today
    reported = new Set()
    waiting = []
  }
  if (reported.has(id) || waiting.includes(id)) return
  waiting.push(id)
  countForGuide(id)
  report()
}

/** Notes the posts of a feed that the user gets to see. Answers what is to be called when it scrolls. */
export function useExposure(area: Ref<HTMLElement | undefined>, list: PagedList<Post>) {
  const throttle = createThrottle()
  let timer: ReturnType<typeof setTimeout> | undefined

  function look() {
    if (!area.value?.checkVisibility({ visibilityProperty: true })) return
    if (!isOnTop(area.value)) return // nobody reads behind a dialog, and the reminder would cover it
    const { top, bottom } = area.value.getBoundingClientRect()
    for (const post of area.value.querySelectorAll<HTMLElement>('[data-post]')) {
      const place = post.getBoundingClientRect()
      if (place.top < bottom && place.bottom > top) noteSeen(post.dataset.post!)
    }
  }

  // What has just come is drawn first.
  function lookSoon() {
    clearTimeout(timer)
    timer = setTimeout(look, 300)
  }
  watch(list.items, lookSoon)
  onShow(lookSoon)
  onHide(report)
  onUnmounted(() => clearTimeout(timer))
  return () => throttle(() => whenIdle(look), LOOK_EVERY, false)
}
