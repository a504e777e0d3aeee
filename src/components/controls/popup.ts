import { Popup as VantPopup } from 'vant'

/**
 * Vant's popup without its lock on scrolling. That holds the whole app, so a dialog left open on one page would keep the
 * next page from moving. What lies behind a popup rests by its stylesheet.
 */
export const Popup: typeof VantPopup = Object.assign({}, VantPopup, {
  props: { ...VantPopup.props, lockScroll: { type: Boolean, default: false } },
})
