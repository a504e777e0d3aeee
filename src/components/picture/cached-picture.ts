import { onUnmounted, ref, watch } from 'vue'
import { isWebAddress } from '@/base/picture-address'
import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import { files } from '@/host/files'
import { nextRender } from '@/host/layout'

const MAX_REPAIRS = 2
const nothingHeld = () => {}

const isPrivate = (path: string) => /^_(doc|www)\//.test(path)

function hold(address: string) {
  mediaFileCache.retain(address)
  return () => mediaFileCache.release(address)
}

/**
 * Shows web pictures by their local copies, and replaces a copy that turns out unreadable. The copy on screen is held,
 * so that it is not evicted; it is let go only once the view shows something else.
 */
export function useCachedPicture(source: () => string, usesCache: () => boolean) {
  /** What the view loads. */
  const shown = ref('')
  let letGo = nothingHeld
  let turn = 0
  let repairs = 0

  /** Answers false when the picture has changed meanwhile. */
  async function show(address: string): Promise<boolean> {
    const mine = ++turn
    const copy = isWebAddress(address) && usesCache() ? await mediaFileCache.get(address) : address
    if (mine !== turn) return false
    const isLocalCopy = copy !== address
    const previous = letGo
    letGo = isLocalCopy ? hold(address) : nothingHeld
    // An address of its own is there with the first render.
    const view = isPrivate(copy) ? await files.url(copy).catch(() => '') : copy
    if (mine === turn) shown.value = view
    await nextRender()
    previous()
    if (mine !== turn) return false
    return view || !isLocalCopy ? true : repair()
  }

  /** Answers whether the failure is for the page to hear: not when another try is still to come. */
  async function repair(): Promise<boolean> {
    const address = source()
    if (letGo === nothingHeld) return true
    const mine = ++turn
    const previous = letGo
    letGo = nothingHeld
    shown.value = ''
    await nextRender()
    previous()
    if (repairs++ >= MAX_REPAIRS) {
      if (mine === turn) shown.value = address
      return false
    }
    const { healthy } = await mediaFileCache.probe()
    if (mine !== turn) return false
    if (healthy) await mediaFileCache.invalidate(address)
    return mine === turn && show(address)
  }

  watch(
    [source, usesCache],
    () => {
      repairs = 0
      void show(source())
    },
    { immediate: true },
  )
  onUnmounted(() => {
    turn++
    letGo()
    letGo = nothingHeld
  })

  return { shown, repair }
}
