import { shallowReactive } from 'vue'
import { whenSignedOut } from '../session'
import { mayCome, prompts, type Turn } from './undisturbed'

/** The shell of an open page. */
export interface Shell {
  readonly route: string
}

/** Whoever asks for something to be shown: a page, by its own ways on. */
export interface Asker {
  isInFront(): boolean
}

interface Rules {
  /**
   * It comes by itself: one after the other, and only while the user does nothing that it would disturb. Without a turn
   * it answers a tap, or somebody who can't wait, and comes at once.
   */
  turn?: Turn
  /** All that have to wait are shown, one after the other. Else a new one takes the place of the one that waits. */
  queues?: boolean
  /** Pages that may show it. */
  fits?: (route: string) => boolean
  /**
   * Waits for such a page; else what comes while none is in front is lost. When its page closes it goes on to the next
   * one, unless it waits only as long as it is `unseen`.
   */
  waits?: boolean | 'unseen'
  /** Over by itself so many seconds after it was raised, or after its turn has come. */
  seconds?: number
}

interface State<Content> {
  content?: Content
  isOpen: boolean
  /** The one shell that shows it, until it has left the screen there. */
  shell?: Shell
}

/** In ms. Before that a page is still on its way in; and so often what waits for its turn looks whether it has come. */
const SETTLED = 300

let front: Shell | undefined

/**
 * Something that the app shows above whichever page is in front. It is raised anywhere, taken by the shell of that page,
 * and over when it is answered, when its time is up, or when the user signs out. A new one takes the place of the last.
 */
export function createPrompt<Content extends object, Answer = unknown>({
  turn,
  queues = false,
  fits = () => true,
  waits = false,
  seconds,
}: Rules = {}) {
  const state = shallowReactive<State<Content>>({ isOpen: false })
  let timer: ReturnType<typeof setTimeout> | undefined
  let settle: ((answer?: Answer) => void) | undefined
  let last: Promise<unknown> = Promise.resolve()
  /** What comes after the one that is open. */
  let later: Content[] = []

  const hasPage = () => front !== undefined && fits(front.route)
  const isShown = () => state.isOpen && front !== undefined && state.shell === front
  const mayShow = () => hasPage() && (!turn || isShown() || mayCome(turn))

  function startTimer() {
    clearTimeout(timer)
    if (seconds) timer = setTimeout(() => prompt.end(), seconds * 1000)
  }

  function show() {
    state.shell = front
    if (turn) startTimer()
  }

  function free() {
    state.shell = undefined
    if (state.isOpen) return
    state.content = undefined
    const next = later.shift()
    if (next) open(next)
  }

  function open(content: Content, isNow = false) {
    Object.assign(state, { content, isOpen: true, shell: undefined })
    if (!turn) startTimer()
    if (isNow) show()
    else lookSoon()
  }

  const isKeptBack = () => state.isOpen && !state.shell

  const prompt = {
    state: state as Readonly<State<Content>>,
    turn,
    isShown,
    /** The page in front would show it. */
    hasPage,

    /**
     * Resolves when it is over, with what ended it: undefined unless somebody has answered. Who has waited since the tap
     * names its page, `page()` or `pages.here()` from before: when the user has left that, nothing opens.
     */
    raise(content: Content, asker?: Asker): Promise<Answer | undefined> {
      if ((asker && !asker.isInFront()) || (!waits && !hasPage())) return Promise.resolve(undefined)
      if (queues && (isKeptBack() || later.length)) {
        later.push(content)
        return Promise.resolve(undefined)
      }
      const isNow = mayShow()
      prompt.end()
      open(content, isNow)
      const answered = new Promise<Answer | undefined>(resolve => (settle = resolve))
      last = answered
      return answered
    },

    /** For what comes after it: resolves once it is over, at once when it isn't open. */
    whenOver: () => last,

    end(answer?: Answer) {
      clearTimeout(timer)
      state.isOpen = false
      if (!state.shell) free()
      settle?.(answer)
      settle = undefined
    },

    /** What nobody has seen yet. */
    unseen: () => (isKeptBack() ? [state.content!, ...later] : later),

    /** Those that are meant are over, also before their turn. */
    withdraw(isMeant: (content: Content) => boolean) {
      later = later.filter(content => !isMeant(content))
      if (state.content && isMeant(state.content)) prompt.end()
    },

    /** The page in front would show it if nothing else kept it back. */
    isWaiting: () => isKeptBack() && hasPage(),

    offer() {
      if (prompt.isWaiting() && mayShow()) show()
    },

    /** It has left the screen. */
    closed() {
      if (!state.isOpen) free()
    },

    /** The page is gone: what waits for pages goes on to the next one. */
    leave(shell: Shell) {
      if (state.shell !== shell) return
      if (waits !== true) prompt.end()
      free()
    },
  }
  prompts.add(prompt)
  return prompt
}

export type Prompt<Content extends object = any> = ReturnType<typeof createPrompt<Content, any>>

let look: ReturnType<typeof setTimeout> | undefined
function lookSoon() {
  clearTimeout(look)
  look = setTimeout(showNext, SETTLED)
}

/** The page in front takes all that comes at once, and one of what comes by itself. */
function showNext() {
  prompts.forEach(prompt => prompt.offer())
  if ([...prompts].some(prompt => prompt.isWaiting())) lookSoon()
}

const arrivals: ((route: string) => void)[] = []
/** For what the app offers by itself on certain pages. */
export const whenInFront = (arrive: (route: string) => void) => void arrivals.push(arrive)

/** The shell's page is in front: it takes what waits. */
export function enterFront(shell: Shell) {
  if (front !== shell) arrivals.forEach(arrive => arrive(shell.route))
  front = shell
  lookSoon()
}

export function leaveFront(shell: Shell) {
  if (front === shell) front = undefined
}

export function closeShell(shell: Shell) {
  leaveFront(shell)
  prompts.forEach(prompt => prompt.leave(shell))
}

whenSignedOut(() => prompts.forEach(prompt => prompt.withdraw(() => true)))
