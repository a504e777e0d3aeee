import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { OpeningStep, TutorialScript } from '@/api/records/newbie'
import { FAREWELL, placeToResume, playOpening, type Place } from './opening'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const step = (stepNum: number, more: Partial<OpeningStep> = {}): OpeningStep => ({
  stepNum,
  text: `${stepNum}`,
  isMyPerspective: 0,
  background: '',
  starImage: '',
  imgType: 0,
  optionType: 0,
  options: [],
  isTransferScript: 0,
  ...more,
})
const script = {
  scriptName: '猫',
  background: '',
  characterAvatar: '',
  playRole: '侦探',
  guideDialogue: '走吧',
  scriptRoleOptions: [{ roleName: '甲' }, { roleName: '乙' }],
  dialogueOptions: [],
} satisfies TutorialScript

const OPTIONS = 5
const ROLES = 4
const NARRATION = 2
const TITLE = 3
const steps = [
  step(1),
  step(2, { imgType: 1 }),
  step(3, { isMyPerspective: 1 }),
  step(4, { optionType: OPTIONS, options: [{ text: '继续', isEnd: 0 }] }),
  step(5, { isMyPerspective: NARRATION, imgType: TITLE }),
  step(6, { imgType: TITLE }),
  step(7, { optionType: ROLES, isTransferScript: 1 }),
  step(8),
]

function play(
  place: Place = { step: 0 },
  options: { steps?: OpeningStep[]; play?: TutorialScript } = { play: script },
) {
  const places: Place[] = []
  const end = vi.fn()
  const keep = (kept: Place) => places.push(kept)
  const opening = playOpening({ steps, ...options, place, keep, track: () => {}, end })
  const wait = (time: number) => vi.advanceTimersByTime(time)
  return { ...opening, places, end, wait, said: () => opening.state.line?.text }
}

it('leads through lines, options and a role into the play, and from there to the end', () => {
  const { state, places, end, wait, said, ...opening } = play()
  wait(500)
  expect(said()).toBe('1')
  opening.tapPage()
  wait(300)
  opening.tapPage() // the second of two quick taps
  wait(200)
  expect([state.index, said()]).toEqual([1, '2'])
  opening.closeLine()
  wait(1300)
  expect([state.scenery, said()]).toEqual([['animal', 'boy', 'sister', 'handsome'], undefined])
  wait(100)
  expect(state.line).toEqual({ by: 'me', text: '3' })
  opening.closeLine()
  wait(1000)
  opening.tapPage() // the options are asked for
  expect([state.index, said(), state.hasParade]).toEqual([3, undefined, false])
  opening.choose(steps[3]!.options![0]!)
  expect(opening.isTitleUp()).toBe(true)
  wait(500)
  opening.tapPage()
  expect([state.transition, opening.isTitleUp()]).toEqual([2, false])
  wait(3000)
  expect([state.scenery, said()]).toEqual([['jx_1', 'jx_2'], '6'])

  opening.closeLine()
  expect(state.transition).toBe(3)
  wait(2500)
  expect(state.roles).toEqual(['甲', '乙'])
  opening.chooseRole(1)
  opening.chooseRole(0)
  expect(state.role).toBe('乙')
  wait(5100)
  opening.tapPage()
  expect(state.line).toEqual({ by: 'me', text: '走吧' })
  opening.closeLine()
  expect([state.phase, places.at(-1)]).toEqual(['play', { step: 6, stepNum: 7, line: 0 }])
  opening.readLine({ position: 3, answerPositions: [] })
  opening.endPlay()
  wait(2000)
  expect([state.phase, state.index, state.transition]).toEqual(['opening', 7, 4])
  wait(2500)
  opening.closeLine()
  expect([end.mock.calls.length, places.at(-1)]).toEqual([1, { step: 8, stepNum: 8 }])
  opening.tapPage() // back from a page that did not open
  expect(end).toHaveBeenCalledTimes(2)
})

it('chooses the first role for whoever does not', () => {
  const { state, wait } = play({ step: 6 })
  wait(7500)
  expect(state.role).toBe('甲')
})

it('jumps to a last word when it is skipped, and ends at once on the last step', () => {
  const { state, end, wait, said, ...opening } = play({ step: 6, line: 4 })
  opening.skip()
  wait(500)
  expect([state.phase, said()]).toEqual(['opening', FAREWELL])
  opening.skip()
  expect(end).toHaveBeenCalledOnce()
})

it.each([
  ['without the play', {}, ['1', '2', '3', '', '8']],
  [
    'with steps that nobody knows or that say nothing',
    {
      steps: [
        step(1, { text: ' ' }),
        step(2, { optionType: 9, imgType: 9 }),
        step(3, { optionType: OPTIONS }),
        step(4),
      ],
    },
    ['', '', '', '4'],
  ],
  [
    'with steps that lack what they need',
    {
      steps: [
        step(1, { optionType: ROLES }),
        step(2, { text: null }),
        step(3, { optionType: OPTIONS, options: null }),
        step(4),
      ],
    },
    ['', '', '4'],
  ],
])('goes on %s', (_, options, lines) => {
  const { state, end, wait, said, ...opening } = play({ step: 0 }, options)
  const heard: string[] = []
  while (!end.mock.calls.length && heard.length < 9) {
    wait(1500)
    heard.push(said() ?? '')
    const [option] = state.step.options ?? []
    if (said()) opening.closeLine()
    else if (option) opening.choose(option)
    else opening.tapPage()
  }
  expect(heard).toEqual(lines)
})

it.each<[string, string, Place[], Place]>([
  [
    'the first record of the last checkpoint',
    '6,3',
    [
      [4, 6],
      [5, 6],
      [6, 7],
    ].map(([step, stepNum]) => ({ step: step!, stepNum })),
    { step: 4, stepNum: 6 },
  ],
  ['the beginning before the first checkpoint', '8', [{ step: 6, stepNum: 7 }], { step: 0 }],
  ['the beginning without checkpoints', '', [{ step: 6, stepNum: 7 }], { step: 0 }],
  [
    'a line of the play',
    '7',
    [
      { step: 6, stepNum: 7 },
      { step: 6, stepNum: 7, line: 2 },
    ],
    { step: 6, stepNum: 7, line: 2 },
  ],
  ['the end', '', [{ step: 8, stepNum: 8 }], { step: 8, stepNum: 8 }],
])('goes on after a break at %s', (_, checkpoints, places, place) => {
  expect(placeToResume(steps, checkpoints, places)).toEqual(place)
})
