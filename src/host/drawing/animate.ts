import type { AnimationItem } from 'lottie-web'
import { toRaw } from 'vue'

export interface AnimationOptions {
  /** The parsed document; it is copied, since the player writes into it. */
  data: Record<string, any>
  loop?: boolean
  /** Pause between repetitions, ms. */
  loopDelay?: number
  /** As in vector graphics: "xMidYMid slice". */
  preserveAspectRatio?: string
  renderer?: 'svg' | 'canvas'
  excludeLayerNames?: string[]
}

export type AnimationEvent = 'DOMLoaded' | 'loopComplete' | 'lottieComplete' | 'lottieLoadError'

export interface Animation {
  play(): void
  pause(): void
  /** Plays from the first frame, also after the end. */
  restart(): void
  /** Takes the animation off the element for good. */
  stop(): void
  on(event: AnimationEvent, fn: () => void): void
}

// The light players run no expressions: a document brings no code of its own.
const players = {
  svg: () => import('lottie-web/build/player/lottie_light'),
  canvas: () => import('lottie-web/build/player/lottie_light_canvas'),
}

const shown = new WeakMap<Element, Animation>()

/** Plays a Lottie document in the element, instead of the one that it played before. */
export function animate(container: Element, options: AnimationOptions): Animation {
  const { loop = false, loopDelay = 0, preserveAspectRatio, renderer = 'svg', excludeLayerNames = [] } = options
  const listeners: [AnimationEvent, () => void][] = []
  const tell = (event: AnimationEvent) => listeners.forEach(([name, fn]) => name === event && fn())
  let item: AnimationItem | undefined
  let playing = true
  let stopped = false
  /** The player would go on from its last frame, and end once more. */
  let isAtEnd = false
  let pause: ReturnType<typeof setTimeout> | undefined

  function repeat() {
    pause = undefined
    if (!playing) return
    isAtEnd = false
    item!.goToAndPlay(0)
  }

  function end() {
    isAtEnd = true
    if (loop) pause = setTimeout(repeat, loopDelay)
    tell(loop ? 'loopComplete' : 'lottieComplete')
  }

  async function load() {
    const { default: player } = await players[renderer]()
    if (stopped) return
    const animationData = structuredClone(toRaw(options.data))
    animationData.layers = animationData.layers.filter(
      (layer: { nm?: string }) => !excludeLayerNames.includes(layer.nm!),
    )
    item = player.loadAnimation({
      container,
      renderer: renderer as 'svg',
      animationData,
      loop: loop && !loopDelay,
      autoplay: playing,
      rendererSettings: { preserveAspectRatio },
    })
    item.addEventListener('DOMLoaded', () => tell('DOMLoaded'))
    item.addEventListener('loopComplete', () => tell('loopComplete'))
    item.addEventListener('complete', end)
    item.addEventListener('data_failed', () => tell('lottieLoadError'))
  }

  const animation: Animation = {
    play() {
      playing = true
      if (!isAtEnd) item?.play()
      else if (loop && !pause) repeat()
    },
    pause() {
      playing = false
      item?.pause()
    },
    restart() {
      playing = true
      clearTimeout(pause)
      if (item) repeat()
    },
    stop() {
      stopped = true
      clearTimeout(pause)
      item?.destroy()
      if (shown.get(container) === animation) shown.delete(container)
    },
    on: (event, fn) => void listeners.push([event, fn]),
  }
  shown.get(container)?.stop()
  shown.set(container, animation)
  load().catch(error => {
    console.warn('An animation did not load', error)
    tell('lottieLoadError')
  })
  return animation
}
