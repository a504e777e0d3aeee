import { Popup as VantPopup } from 'vant'
import { getCurrentInstance, onUnmounted, useId, watch, type Ref, type SetupContext, type VNodeChild } from 'vue'
import { closeOnBack } from '@/components/page-shell/close-on-back'
import { raiseMenus, usePageLayer } from '@/components/page-shell/page-layer'
import { closeDialog, openDialog } from './open-dialogs'

/** The second of two quick taps was not meant to close what the first one has opened: it often falls beside it. */
function ignoreHastyTap(event: MouseEvent) {
  const overlay = event.currentTarget as Element
  if (overlay.matches('[class*="-enter-active"]')) event.stopImmediatePropagation()
}

/** For screen readers: names the dialog by its first title, and its cross by what it does. */
function nameParts(dialog: Element, id: string) {
  dialog.querySelector('.van-popup__close-icon')?.setAttribute('aria-label', '关闭')
  const title = dialog.querySelector('h1, h2, h3')
  if (!title || dialog.hasAttribute('aria-label')) return
  title.id ||= id
  dialog.setAttribute('aria-labelledby', title.id)
}

type Props = { show: boolean; zIndex?: number | string }
type Setup = (props: Props, context: SetupContext) => () => VNodeChild

/** Vant asks for the `zIndex` as it opens. */
const stacked = (props: Props, id: string): Props =>
  new Proxy(props, {
    get: (target, name: keyof Props) =>
      name === 'zIndex'
        ? openDialog(id, target.zIndex === undefined ? undefined : Number(target.zIndex))
        : target[name],
  })

/**
 * Vant's popup, in the dialog layer of its page. Back closes one that is bound by `v-model:show`. It doesn't lock
 * scrolling: that holds the whole app, so a dialog left open on one page would keep the next page from moving. What
 * lies behind a popup rests by its stylesheet. It is built when it first shows: most pages have several, and open
 * faster without them.
 */
export const Popup: typeof VantPopup = Object.assign({}, VantPopup, {
  props: {
    ...VantPopup.props,
    lockScroll: { type: Boolean, default: false },
    transitionAppear: { type: Boolean, default: true },
    overlayProps: { type: Object, default: () => ({ onClick: ignoreHastyTap }) },
  },
  setup(props: Props, context: SetupContext) {
    const { vnode, proxy } = getCurrentInstance()!
    const id = useId()
    const draw = usePageLayer()
    raiseMenus()
    if (vnode.props?.['onUpdate:show']) {
      closeOnBack(
        () => props.show,
        () => context.emit('update:show', false),
      )
    }
    const render = (VantPopup as unknown as { setup: Setup }).setup(stacked(props, id), context)
    watch(
      () => {
        const { popupRef } = proxy as unknown as { popupRef: Ref<Element | undefined> }
        return props.show ? popupRef.value : undefined
      },
      dialog => dialog && nameParts(dialog, id),
      { flush: 'post' },
    )
    const leave = () => closeDialog(id)
    watch(
      () => props.show,
      show => show || leave(),
      { flush: 'sync' },
    )
    onUnmounted(leave)
    let hasShown = false
    return () => {
      hasShown ||= props.show
      return hasShown ? draw([render()]) : undefined
    }
  },
})
