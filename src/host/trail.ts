import { ownName, phoneName } from './phone'

/** Keeps the address in step with the page stack. Urls stand bottom to top, without a leading "/". */
export interface Trail {
  /** The stack of this window before it was reloaded; empty when it is new. */
  readonly before: string[]
  /** The page that the address named when the app was loaded, or "". */
  readonly address: string
  /** Makes the address name this stack. */
  write(urls: string[]): Promise<void>
  /** Moves along the history without changing it. */
  go(steps: number): Promise<void>
}

/**
 * The user moved by the browser's own keys. `urls` is the stack that belongs to the new place, `animated` tells that the
 * browser has shown a transition. By no steps: the browser was late with a move of the app, and the address is out of step.
 */
export type OnMove = (steps: number, urls: string[], animated: boolean) => void

interface Place {
  /** 0 is the bottom page; -1 lies below it and catches the browser's back key there. */
  position: number
  urls: string[]
}

/** In ms. A browser that has lost the entries around this one does not answer. */
const LONGEST_MOVE = 1000
/** Where the browser answers for each move: a late one would leave the page that was opened meanwhile. */
const LONGEST_ANSWERED_MOVE = 10_000

const addressed = () => location.hash.replace(/^#\/?/, '')

function browserTrail(onMove: OnMove): Trail {
  const place = () => history.state as Place | null
  const address = (urls: string[]) => (urls.length ? '#/' + urls.at(-1) : location.hash || '#')

  if (!place()) {
    history.replaceState({ position: -1, urls: [] } satisfies Place, '')
    history.pushState({ position: 0, urls: [] } satisfies Place, '')
  }
  const before = place()!.urls
  let { position, urls: written } = place()!
  let arrived: (() => void) | null = null
  /** Where a move leads that was given up: the browser may still make it. */
  let overdue: number | undefined

  addEventListener('popstate', event => {
    if (arrived) return arrived()
    // An address typed by hand is a new place without a stack of its own.
    const { position: to, urls } = place() ?? { position: position + 1, urls: [...written, addressed()] }
    const steps = to === overdue ? 0 : to - position
    overdue = undefined
    position = to
    onMove(steps, urls, event.hasUAVisualTransition)
  })

  function go(steps: number) {
    if (!steps) return Promise.resolve()
    position += steps
    return new Promise<void>(resolve => {
      const arrive = (arrived = () => {
        arrived = null
        resolve()
      })
      // Web pages shown in frames leave entries of their own between those of the app.
      const target = 'navigation' in window && navigation.entries()[navigation.currentEntry!.index + steps]
      if (target) {
        const settle = () => void setTimeout(() => arrived === arrive && arrive())
        navigation.traverseTo(target.key).committed!.then(settle, settle)
      } else history.go(steps)
      const giveUp = () => {
        if (arrived !== arrive) return
        overdue = position
        arrive()
      }
      setTimeout(giveUp, target ? LONGEST_ANSWERED_MOVE : LONGEST_MOVE)
    })
  }

  return {
    before,
    address: addressed(),
    go,
    async write(urls) {
      const target = urls.length - 1
      if (target < position) await go(target - position)
      const isOpening = target === position + 1 && written.join() === urls.slice(0, -1).join()
      for (let at = isOpening ? target : position; at <= target; at++) {
        const next: Place = { position: at, urls: urls.slice(0, at + 1) }
        if (at === position) history.replaceState(next, '', address(next.urls))
        else history.pushState(next, '', address(next.urls))
      }
      position = target
      written = urls
    },
  }
}

const FRAMED_PAGES = ownName('pages')

/** Frames of one window share its history, so a framed phone leaves that alone. */
function framedTrail(): Trail {
  return {
    before: JSON.parse(sessionStorage.getItem(FRAMED_PAGES) ?? '[]'),
    address: addressed(),
    go: async () => {},
    write: async urls => sessionStorage.setItem(FRAMED_PAGES, JSON.stringify(urls)),
  }
}

export const createTrail = (onMove: OnMove) => (phoneName ? framedTrail() : browserTrail(onMove))

/** The next start finds neither a stack nor an address to go on with. */
export function forgetTrail() {
  sessionStorage.removeItem(FRAMED_PAGES)
  history.replaceState(null, '', location.pathname + location.search)
}
