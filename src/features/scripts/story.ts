import { reactive } from 'vue'
import type { ScriptLine } from '@/api/records/newbie'
import type { StoryDetail } from '@/api/records/script'
import { LineKind } from '@/base/enums'
import { textLength } from '@/components/text/rich-text'

const listed: number[] = [LineKind.NPC_MESSAGE, LineKind.PLOT_NOTE, LineKind.PLAYER_MESSAGE]
const boxes: number[] = [LineKind.MASCOT_BOX, LineKind.PLAYER_BOX]
const shownKinds = [...listed, ...boxes, LineKind.PLAYER_OPTION]

/** In ms. */
const A_CHARACTER = 30
const OPENING = { CARD: 500, STAGE: 2050, READING: 2500 }
const HINTS = { tap: 2000, option: 1000, send: 1000 }

type Hint = keyof typeof HINTS

/** How far a script has been played. */
export interface StoryPlace {
  /** The next line; so many have been read. */
  position: number
  /** Which of the offered lines the player has said, by their places. */
  answerPositions: number[]
}

interface State extends StoryPlace {
  /** What stands in the list. */
  shown: ScriptLine[]
  background: string
  /** So many characters of the last shown line are there; all of it unless given. */
  typed?: number
  box?: ScriptLine
  options: ScriptLine[]
  picked?: ScriptLine
  /** What the player may not have found by himself. */
  hint?: Hint
  isCurtainUp: boolean
  isCardUp: boolean
  hasBegun: boolean
  isOver: boolean
}

interface Story extends Pick<StoryDetail, 'background' | 'dialogueOptions' | 'stepNum'> {
  answerPositions?: number[]
  /** The curtain has been up before. */
  isOpen?: boolean
}

const NOTHING: ScriptLine = { isMyPerspective: NaN, dialogue: '' }
const said = (answer: ScriptLine): ScriptLine => ({ ...answer, isMyPerspective: LineKind.PLAYER_MESSAGE })

/** A script as it is played. `tell` hears of every line that has been read, so that the player can go on there. */
export function playStory(
  { background, dialogueOptions, stepNum, answerPositions, isOpen }: Story,
  tell: (place: StoryPlace) => unknown,
) {
  // Places go by number: an entry without anything keeps its own.
  const lines = (dialogueOptions ?? []).map(line => line ?? NOTHING)
  const state = reactive<State>({
    position: 0,
    answerPositions: [],
    shown: [],
    background,
    options: [],
    isCurtainUp: false,
    isCardUp: false,
    hasBegun: false,
    isOver: false,
  })
  /** The end is told once. */
  let hasEnded = false
  let typing: ReturnType<typeof setInterval> | undefined
  let hinting: ReturnType<typeof setTimeout> | undefined
  const opening: ReturnType<typeof setTimeout>[] = []

  function hint(next?: Hint) {
    clearTimeout(hinting)
    state.hint = undefined
    if (next) hinting = setTimeout(() => (state.hint = next), HINTS[next])
  }

  function hintAtTap() {
    const last = state.shown.at(-1)
    const isTalk = last && last.isMyPerspective !== LineKind.PLOT_NOTE
    hint(isTalk && !state.options.length && !state.box ? 'tap' : undefined)
  }

  function stopTyping() {
    clearInterval(typing)
    state.typed = undefined
  }

  function type({ dialogue }: ScriptLine) {
    stopTyping()
    const length = textLength(dialogue)
    state.typed = 0
    typing = setInterval(() => {
      if (state.typed! < length) return state.typed!++
      stopTyping()
      hintAtTap()
    }, A_CHARACTER)
  }

  function moveOn(count = 1) {
    state.position += count
    tell({ position: state.position, answerPositions: state.answerPositions })
  }

  function advance() {
    state.hasBegun = true
    hint()
    while (state.position < lines.length) {
      const line = lines[state.position]!
      const kind = Number(line.isMyPerspective)
      if (line.scriptBg) state.background = line.scriptBg
      if (listed.includes(kind)) {
        state.shown.push(line)
        type(line)
        return moveOn()
      }
      if (boxes.includes(kind)) return void (state.box = line)
      if (kind === LineKind.PLAYER_OPTION) {
        const rest = lines.slice(state.position)
        const end = rest.findIndex(({ isMyPerspective }) => Number(isMyPerspective) !== LineKind.PLAYER_OPTION)
        state.options = end < 0 ? rest : rest.slice(0, end)
        return hint('option')
      }
      state.position++
    }
    if (hasEnded) return
    state.isOver = hasEnded = true
  }

  function stop() {
    stopTyping()
    hint()
    opening.splice(0).forEach(clearTimeout)
  }

  const at = (time: number, work: () => unknown) => opening.push(setTimeout(work, time))
  function open() {
    state.isCurtainUp = true
    at(OPENING.CARD, () => (state.isCardUp = true))
    at(OPENING.STAGE, () => (state.isCurtainUp = false))
    at(OPENING.READING, () => {
      state.isCardUp = false
      advance()
    })
  }

  /** All that was read and said before stands there. */
  function resume(position: number) {
    const read = lines.slice(0, position)
    state.position = position
    state.answerPositions = answerPositions ?? []
    state.shown = read.flatMap((line, index) => {
      if (state.answerPositions.includes(index)) return said(line)
      return listed.includes(Number(line.isMyPerspective)) ? line : []
    })
    state.background = read.findLast(({ scriptBg }) => scriptBg)?.scriptBg || background
    hintAtTap()
  }

  const left = Math.max(0, parseInt(String(stepNum), 10) || 0)
  /** Who has read all of it comes to read it again. What goes on after its play, whose curtain is up, has only paused. */
  const isRead = !lines.slice(left).some(({ isMyPerspective }) => shownKinds.includes(Number(isMyPerspective)))
  if (left && (isOpen || !isRead)) resume(left)
  else if (isOpen) advance()
  else open()

  return {
    state,

    /** Beside everything else: completes the line that is being typed, or goes on. */
    tap() {
      if (state.isCurtainUp || state.isCardUp) return
      if (state.typed !== undefined) {
        stopTyping()
        hintAtTap()
      } else if (!state.options.length && !state.box) {
        advance()
      }
    },

    /** The next line may have to wait for a tap. */
    closeBox(goesOn = true) {
      if (!state.box) return
      state.box = undefined
      moveOn()
      if (goesOn) advance()
    },

    pick(option: ScriptLine) {
      state.picked = option
      hint('send')
    },

    /** One answer is said; all of them have been read. */
    send() {
      const { picked, options } = state
      if (!picked) return
      state.shown.push(said(picked))
      state.answerPositions = [...state.answerPositions, state.position + options.indexOf(picked)]
      state.options = []
      state.picked = undefined
      moveOn(options.length)
      advance()
    },

    /** From the first line on, without the curtain. */
    restart() {
      stop()
      Object.assign(state, { position: 0, answerPositions: [], shown: [], background })
      Object.assign(state, { options: [], picked: undefined, box: undefined })
      state.isCurtainUp = state.isCardUp = state.isOver = hasEnded = false
      advance()
    },

    /** The player has left. */
    stop,
  }
}

export type PlayedStory = ReturnType<typeof playStory>
