import { onUnmounted, ref, watch } from 'vue'
import { isWebAddress } from '@/base/picture-address'
import { mediaFileCache } from '@/core/media-cache/media-file-cache'
import { network } from '@/host/app'
import { files } from '@/host/files'
import { nextRender } from '@/host/layout'

const MAX_REPAIRS = 2

/** Whether it comes over the network, as in a browser the app's own files do. */
const isFetched = (address: string) => isWebAddress(address) || address.startsWith('/')
const isPrivate = (path: string) => /^_(doc|www)\//.test(path)

/** One function for each picture on the screen that could not be loaded: asks for it again. */
const missing = new Set<() => void>()

network.onChange(({ isConnected }) => {
  if (!isConnected) return
  const askers = [...missing]
  missing.clear()
  askers.forEach(ask => ask())
})

/**
 * Shows web pictures by their local copies, and replaces a copy that turns out unreadable. The copy on screen is held,
 * so that it is not evicted; it is let go only once the view shows something else.
 */
export function useCachedPicture(source: () => string, usesCache: () => boolean, onNew: (address: string) => void) {
  /** What the view loads. */
  const shown = ref('')
  /** The address whose copy the view shows. */
  let held = ''
  let turn = 0
  let repairs = 0

  /** Answers false when the picture has changed meanwhile. */
  async function show(address: string): Promise<boolean> {
    const mine = ++turn
    const copy = isWebAddress(address) && usesCache() ? await mediaFileCache.get(address) : address
    // No `await` where none is needed: the picture is then there with the first render.
    const view = isPrivate(copy) ? await files.url(copy).catch(() => '') : copy
    if (mine !== turn) return false
    const previous = held
    held = copy === address ? '' : address
    mediaFileCache.retain(held)
    shown.value = view
    await nextRender()
    mediaFileCache.release(previous)
    if (mine !== turn) return false
    return view || !held ? true : repair()
  }

  /** Answers whether to tell the page of the failure: not while another try is to come. */
  async function repair(): Promise<boolean> {
    const address = source()
    if (!held && isFetched(address)) missing.add(askAgain)
    if (!held) return true
    // The next picture is on its way already.
    if (held !== address) return false
    const mine = ++turn
    held = ''
    shown.value = ''
    await nextRender()
    mediaFileCache.release(address)
    if (repairs++ >= MAX_REPAIRS) {
      if (mine === turn) shown.value = address
      return false
    }
    const { healthy } = await mediaFileCache.probe()
    if (mine !== turn) return false
    if (healthy) await mediaFileCache.invalidate(address)
    return mine === turn && show(address)
  }

  async function askAgain() {
    const mine = ++turn
    shown.value = '' // the same address once more would change nothing
    await nextRender()
    if (mine === turn) turnTo(source())
  }

  function turnTo(address: string) {
    repairs = 0
    missing.delete(askAgain)
    onNew(address)
    // Most pictures of a long list: nothing to fetch, nothing to let go.
    if (held || isPrivate(address) || (isWebAddress(address) && usesCache())) return void show(address)
    turn++
    shown.value = address
  }
  watch(source, turnTo)
  turnTo(source())
  onUnmounted(() => {
    turn++
    missing.delete(askAgain)
    mediaFileCache.release(held)
    held = ''
  })

  return { shown, repair }
}
