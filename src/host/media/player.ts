import { toAddress } from '../drawing/canvas'

type PlayerEvent = 'ended' | 'stopped' | 'error'

const listeners = new Map<PlayerEvent, Set<() => void>>()
const tell = (event: PlayerEvent) => [...(listeners.get(event) ?? [])].forEach(fn => fn())

let sound: HTMLAudioElement | undefined
/** Stands for the sound that plays or is about to. */
let playing: symbol | undefined

function end(event: PlayerEvent) {
  if (!playing) return
  playing = undefined
  sound?.pause()
  tell(event)
}

function prepare() {
  sound = new Audio() // one for all sounds: phones allow it to play on once a tap has started it
  sound.onended = () => end('ended')
  sound.onerror = () => end('error')
  return sound
}

/** Plays one sound at a time: a new source stops the old one. */
export const player = {
  /** An address, or a path of `files`. */
  async play(source: string) {
    end('stopped')
    const mine = (playing = Symbol(source))
    try {
      const address = await toAddress(source)
      if (playing !== mine) return
      sound ??= prepare()
      sound.src = address
      await sound.play()
    } catch {
      // A newer source has interrupted this one, or it cannot be played.
      if (playing === mine) end('error')
    }
  },

  stop: () => end('stopped'),

  on(event: PlayerEvent, fn: () => void) {
    if (!listeners.has(event)) listeners.set(event, new Set())
    listeners.get(event)!.add(fn)
    return () => void listeners.get(event)!.delete(fn)
  },
}
