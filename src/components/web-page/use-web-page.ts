import { onMounted, onUnmounted, ref, shallowRef, type Ref } from 'vue'
import { maySee } from '@/core/hosted-pages'
import { network } from '@/host/app'
import { frame, type WebFrame, type WebMessage } from '@/host/web-frame'

/**
 * `stranger`: a page that is not the operator's, or doesn't talk with the app; `failed`: there is no network;
 * `refused`: there is no address to open.
 */
type Shown = 'loading' | 'own' | 'stranger' | 'failed' | 'refused'

/** In set-up: shows a web page in the element. `hear` gets what it asks of the app. */
export function useWebPage(container: Ref<HTMLElement | null>, address: string, hear: (message: WebMessage) => void) {
  const shown = ref<Shown>('loading')
  const view = shallowRef<WebFrame>()

  function load() {
    view.value?.close()
    shown.value = 'loading'
    try {
      if (!maySee(address)) throw new TypeError('No address')
      view.value = frame(container.value!, address)
      view.value.onMessage(message => {
        if (message.own) shown.value = 'own'
        hear(message)
      })
      view.value.onLoad(async isOwn => {
        shown.value = isOwn ? 'own' : (await network.type()) === 'none' ? 'failed' : 'stranger'
      })
    } catch {
      shown.value = 'refused'
    }
  }
  onMounted(load)
  onUnmounted(() => view.value?.close())

  return { shown, view, load }
}
