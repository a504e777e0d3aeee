import { Popup as VantPopup } from 'vant'

/** The second of two quick taps was not meant to close what the first one has opened: it often falls beside it. */
function ignoreHastyTap(event: MouseEvent) {
  const overlay = event.currentTarget as Element
  if (overlay.matches('[class*="-enter-active"]')) event.stopImmediatePropagation()
}

/**
 * Vant's popup without its lock on scrolling. That holds the whole app, so a dialog left open on one page would keep the
 * next page from moving. What lies behind a popup rests by its stylesheet.
 */
export const Popup: typeof VantPopup = Object.assign({}, VantPopup, {
  props: {
    ...VantPopup.props,
    lockScroll: { type: Boolean, default: false },
    overlayProps: { type: Object, default: () => ({ onClick: ignoreHastyTap }) },
  },
})
