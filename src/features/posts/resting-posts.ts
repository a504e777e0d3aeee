import { onUnmounted, shallowReactive, toRaw } from 'vue'
import { starApi } from '@/api'
import type { Post } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import { randomId } from '@/base/random-ids'
import { createThrottle } from '@/base/timing'
import { files } from '@/host/files'
import { whenIdle } from '@/host/layout'

const FOLDER = '_doc/feeds'

/** So many posts before and behind the reader stay in memory, and the first ones: a tap leads back to them. */
const AROUND = 60
const FIRST = 20
/** Those so near are fetched back before they show. */
const NEAR = 12
const TOGETHER = 20
/** In ms. */
const TIDY_EVERY = 500

/** What the app asks of every post of a list, whether it shows or not; and who has written it. */
const KEPT = ['id', 'fansStatus']

/** Posts that lie on the device together. */
interface Batch {
  path: string
  posts: Post[]
  /** Until the device has taken it. */
  text?: string
  isOnItsWay?: boolean
}

/** What an earlier run has left is nobody's. */
let cleared: Promise<unknown> | undefined
const clear = () => (cleared ??= files.remove(FOLDER).catch(() => {}))

const readAnew = ({ id }: Post) =>
  starApi.queryPostDetailV2({ postId: id }).then(
    ({ data }) => data.postDetail,
    () => undefined,
  )

/**
 * In set-up: keeps a long list of posts light. Those far from the reader lie on the device, and only a little of them in
 * memory; what happens to them meanwhile counts when they are back.
 */
export function useRestingPosts(posts: () => Post[]) {
  const folder = `${FOLDER}/${randomId()}`
  const batches = shallowReactive(new WeakMap<Post, Batch>())
  const throttle = createThrottle()
  let count = 0
  /** Where the reader is by now. */
  let here = 0
  let isClosed = false

  function rest(going: Post[]) {
    const batch: Batch = { path: `${folder}/${count++}.json`, posts: going, text: JSON.stringify(going) }
    for (const post of going) {
      const { id } = post.userRole
      for (const key of Object.keys(post)) if (!KEPT.includes(key)) delete post[key as keyof Post]
      post.userRole = { id } as UserRole
      batches.set(post, batch)
    }
    clear()
      .then(() => files.write(batch.path, new Blob([batch.text!])))
      .then(
        () => delete batch.text,
        () => {}, // it stays in memory
      )
  }

  async function fetchBack(batch: Batch) {
    if (batch.isOnItsWay) return
    batch.isOnItsWay = true
    const text = batch.text ?? (await files.read(batch.path).catch(() => ''))
    const records: (Post | undefined)[] = text ? JSON.parse(text) : await Promise.all(batch.posts.map(readAnew))
    batch.isOnItsWay = false
    batch.posts.forEach((post, index) => {
      const record = records[index]
      if (!record) return
      Object.assign(post, { ...record, ...post, userRole: record.userRole })
      batches.delete(post)
    })
    if (!batch.text) void files.remove(batch.path).catch(() => {})
  }

  function tidy() {
    const isFar = (place: number) => place >= FIRST && Math.abs(place - here) > AROUND
    const far = posts().filter((post, place) => isFar(place) && !batches.has(toRaw(post)))
    if (far.length < TOGETHER || isClosed) return
    rest(far.slice(0, TOGETHER).map(toRaw))
    whenIdle(tidy) // whoever scrolls fast leaves more of them behind
  }

  onUnmounted(() => {
    isClosed = true
    void files.remove(folder).catch(() => {})
  })

  return {
    isResting: (post: Post) => batches.has(toRaw(post)),
    /** The reader has come to this place. */
    reach(index: number) {
      here = index
      for (const post of posts().slice(Math.max(0, index - NEAR), index + NEAR)) {
        const batch = batches.get(toRaw(post))
        if (batch) void fetchBack(batch)
      }
      throttle(() => whenIdle(tidy), TIDY_EVERY)
    },
  }
}

export type RestingPosts = ReturnType<typeof useRestingPosts>
