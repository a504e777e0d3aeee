import { shallowReactive } from 'vue'
import { whenSignedOut } from '../session'
import { mayCome, prompts, type Turn } from './undisturbed'

/** The shell of an open page. */
export interface Shell {
  readonly route: string
}

/** The page that asks for a prompt: `page()` or `pages.here()`. */
export interface Asker {
  isInFront(): boolean
}

interface Rules {
  /**
   * For prompts that no tap has asked for: they come one after the other, when they disturb nobody. Without a turn a
   * prompt comes at once, as the answer to a tap or for somebody who can't wait.
   */
  turn?: Turn
  /** All that have to wait are shown, one after the other. Else a new one takes the place of the one that waits. */
  queues?: boolean
  /** Pages that may show it. */
  fits?: (route: string) => boolean
  /**
   * Waits for a page that `fits`; otherwise a prompt that finds none in front is lost. When its page closes, the next
   * one shows it, unless it waits only while it is `unseen`.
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

/** In ms: how long a page takes to come in, and how often a waiting prompt looks whether it may show. */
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
  /** Contents that are shown after the present one. */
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
     * Resolves when the prompt is over, with the answer, or undefined when there was none. Callers that have waited
     * since the tap give the `asker`, the page of that tap: when the user has left it, nothing opens.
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

    /** Resolves once the prompt is over, at once when it isn't open. */
    whenOver: () => last,

    end(answer?: Answer) {
      clearTimeout(timer)
      state.isOpen = false
      if (!state.shell) free()
      settle?.(answer)
      settle = undefined
    },

    /** The contents that nobody has seen yet. */
    unseen: () => (isKeptBack() ? [state.content!, ...later] : later),

    /** Ends the prompt, and drops waiting ones, where `isMeant` is true of the content. */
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
/** Calls `arrive` with the route of each page that comes in front. */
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
