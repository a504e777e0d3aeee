import type { Directive } from 'vue'
import { inNextFrame } from '@/host/layout'
import './draw-next-frame.css'

/**
 * To make a row and to draw it is too much for one frame of a slow phone. With a height, in px, the row is only made in
 * this frame and leaves so much room; the next one draws it.
 */
export const vDrawNextFrame: Directive<HTMLElement, number | undefined> = {
  beforeMount({ style, classList }, { value: height }) {
    if (height === undefined) return
    if (height) {
      style.height = `${height}px`
      classList.add('drawn-next-frame')
    } else style.display = 'none'
    inNextFrame(() => {
      style.height = ''
      style.display = ''
      classList.remove('drawn-next-frame')
    })
  },
}
