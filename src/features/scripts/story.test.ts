import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ScriptLine } from '@/api/records/newbie'
import { LineKind } from '@/base/enums'
import { playStory } from './story'
import { StoryText } from './story-text'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const { MASCOT_BOX, NPC_MESSAGE, PLAYER_OPTION, PLOT_NOTE, PLAYER_MESSAGE } = LineKind
const line = (isMyPerspective: number, dialogue: string, more = {}): ScriptLine => ({
  isMyPerspective,
  dialogue,
  ...more,
})

const script = [
  line(PLOT_NOTE, '雾'),
  line(NPC_MESSAGE, '<b>谁</b>？', { scriptBg: 'door' }),
  line(PLAYER_OPTION, '我'),
  line(PLAYER_OPTION, '猫'),
  line(PLAYER_OPTION, '风'),
  line(NPC_MESSAGE, '进来'),
  line(MASCOT_BOX, '坐'),
  line(7, '不认识'),
  null as unknown as ScriptLine, // left empty
  line(PLAYER_MESSAGE, '好'),
]

function play(stepNum: unknown = 0, answerPositions?: number[]) {
  const told: number[] = []
  let saidSoFar: number[] = []
  const given = { background: 'fog', dialogueOptions: script, stepNum: stepNum as number, answerPositions }
  const story = playStory(given, place => {
    told.push(place.position)
    saidSoFar = [...place.answerPositions]
  })
  const said = () => story.state.shown.map(({ dialogue }) => dialogue.replace(/<.*?>/g, '')).join(' ')
  return { ...story, told, said, answerPositions: () => saidSoFar }
}

it('is played from the curtain to its end, which comes once', () => {
  const { state, told, said, answerPositions, tap, pick, send, closeBox, restart } = play()
  tap()
  vi.advanceTimersByTime(600)
  expect([state.isCurtainUp, state.isCardUp, said()]).toEqual([true, true, ''])
  vi.advanceTimersByTime(1900)
  expect([state.isCurtainUp, state.isCardUp, said(), state.typed]).toEqual([false, false, '雾', 0])

  tap() // completes the line
  expect([state.typed, said()]).toEqual([undefined, '雾'])
  tap()
  expect([said(), state.background]).toEqual(['雾 谁？', 'door'])
  vi.advanceTimersByTime(30)
  expect(state.typed).toBe(1)
  vi.advanceTimersByTime(60)
  expect(state.typed).toBeUndefined()
  vi.advanceTimersByTime(2000)
  expect(state.hint).toBe('tap')

  tap()
  expect([state.options.length, state.hint]).toEqual([3, undefined])
  vi.advanceTimersByTime(1000)
  expect(state.hint).toBe('option')
  tap()
  send()
  expect(told).toEqual([1, 2]) // neither counts without a choice
  pick(state.options[1]!)
  vi.advanceTimersByTime(1000)
  expect(state.hint).toBe('send')
  send()
  expect([said(), told, answerPositions()]).toEqual(['雾 谁？ 猫 进来', [1, 2, 5, 6], [3]])

  tap()
  tap()
  expect(state.box?.dialogue).toBe('坐')
  tap()
  closeBox()
  closeBox()
  expect([said(), told.at(-1), state.isOver]).toEqual(['雾 谁？ 猫 进来 好', 10, false])
  tap()
  tap()
  expect(state.isOver).toBe(true)
  state.isOver = false
  tap()
  expect(state.isOver).toBe(false)

  restart()
  expect([said(), state.background, told.at(-1), answerPositions()]).toEqual(['雾', 'fog', 1, []])
})

it.each([
  ['3', '雾 谁？', 'door', undefined],
  [6, '雾 谁？ 猫 进来', 'door', [3]],
  [1, '雾', 'fog', []],
])('goes on at %s with what was read and said before', (stepNum, lines, background, answerPositions) => {
  const { state, said, told } = play(stepNum, answerPositions)
  vi.advanceTimersByTime(5000)
  expect([said(), state.background, told, state.isCurtainUp]).toEqual([lines, background, [], false])
})

it.each(['x', script.length, 99])('begins anew at %s, which is no place or the end', stepNum => {
  const { state, said } = play(stepNum)
  expect([state.isCurtainUp, said()]).toEqual([true, ''])
})

it('goes on at its last line where more comes after the play', () => {
  const { state, tap } = playStory(
    { background: '', dialogueOptions: script, stepNum: script.length, isOpen: true },
    () => {},
  )
  expect([state.shown.at(-1)!.dialogue, state.isOver]).toEqual(['好', false])
  tap()
  expect(state.isOver).toBe(true)
})

it('ends when it is left, whatever was under way', () => {
  const { state, stop, told } = play()
  stop()
  vi.runAllTimers()
  expect([state.shown, told]).toEqual([[], []])
})

it.each<[string, number | undefined, string]>([
  ['一<b>二三</b>四', 2, '一<b>二</b>'],
  ['👩‍🚀走&amp;停', 3, '👩‍🚀走&amp;'],
  [
    '嗯【他停了<b>一下】</b>好',
    undefined,
    '嗯<i class="stage-direction">【他停了</i><b><i class="stage-direction">一下】</i></b>好',
  ],
  ['<img src="https://x.y/a.png"><b onclick="x()">好</b><script>坏</script>', undefined, '<b>好</b>'],
])('draws %s up to %s', (text, typed, html) => {
  const drawn = mount(StoryText, { props: { text, typed } }).html({ raw: true })
  expect(drawn.replace(/<!--.*?-->/g, '').replace(/ style=""/g, '')).toBe(html)
})
