import { markRaw, type Component } from 'vue'
import { HostError } from './error'
import { showWait } from './notices'
import { splitUrl } from './query'
import { fetchAhead } from './release'

// The code of the pages, fetched when it is needed or soon before.

export type LoadView = (path: string) => Promise<Component>

let load: LoadView
export const setLoader = (loader: LoadView) => void (load = loader)

/** What has been loaded: to ask for it again would cost the page a frame. */
const views = new Map<string, Component>()

export const loadedView = (path: string) => views.get(path)

export async function loadView(path: string) {
  const view = markRaw(await load(path))
  views.set(path, view)
  return view
}

/** Fetches a page's code before it is asked for. */
export const preloadPage = (url: string) => fetchAhead(() => loadView(splitUrl(url).path))

/** In ms. A page that takes longer counts as failed; its code may still come and be there for the next tap. */
const LONGEST_LOAD = 20_000

interface Wait {
  /** The user sees that something is loading. */
  isTold: boolean
  /** By the back key. */
  canGiveUp: boolean
}

/** Rejects once `loading` has taken too long, or the user has given it up. */
export async function inTime<Result>(loading: Promise<Result>, { isTold, canGiveUp }: Wait) {
  let endWait = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined
  const ended = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new HostError('navigateTo:fail timeout')), LONGEST_LOAD)
    const giveUp = () => reject(new HostError('navigateTo:fail cancel', { cancelled: true }))
    if (isTold) endWait = showWait(canGiveUp ? giveUp : undefined)
  })
  try {
    return await Promise.race([loading, ended])
  } finally {
    clearTimeout(timer)
    endWait()
  }
}
