import { computed, onMounted, onUnmounted, ref } from 'vue'
import { closeShell, enterFront, leaveFront, type Shell } from '@/core/prompts/prompt'
import { onHide, onShow, page } from '@/host/pages'
import { overlays } from './overlay-list'

/** What the app shows above this page, which takes it while it is in front. */
export function useOverlays() {
  const { route, isInFront: hasArrived } = page()
  const shell: Shell = { route }
  const isInFront = ref(false)

  function enter() {
    isInFront.value = true
    enterFront(shell)
  }
  // A shell that comes late, as after its page's data, has missed the page's show.
  onMounted(() => hasArrived() && enter())
  onShow(enter)
  onHide(() => {
    isInFront.value = false
    leaveFront(shell)
  })
  onUnmounted(() => closeShell(shell))

  const shown = computed(() => overlays.filter(({ prompt }) => prompt.state.shell === shell))
  return {
    isInFront,
    shown,
    isOverlaid: computed(() => shown.value.some(({ prompt }) => prompt.state.isOpen)),
  }
}
