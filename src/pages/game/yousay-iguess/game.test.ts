import { expect, it } from 'vitest'
import type { GameRound } from '@/api/records/game'
import {
  describes,
  lastAnswer,
  newGame,
  next,
  onBoard,
  wantsMore,
  type Effect,
  type Game,
  type Happening,
} from './game'

const CHOOSING = {
  gameRoundId: '1',
  status: 2,
  questionerUserRoleId: 'ann',
  answererUserRoleId: 'ben',
  answerRecords: [],
}
const GUESSING = { ...CHOOSING, status: 3, hint: '天气' }
const wrong = { answer: '云', answerResult: 0 }
const right = { answer: '彩虹', answerResult: 1 }
const answered = (...answerRecords: object[]) => ({ ...GUESSING, answerRecords })
const OVER = { ...answered(wrong, right), status: 4, question: '彩虹', correctCount: 1 }
/** Ben wants another round, in which he describes. */
const BETWEEN = {
  gameRoundId: '1',
  status: 1,
  questionerUserRoleId: 'ben',
  answererUserRoleId: 'ann',
  answerRecords: [],
  questionerConfirmed: 1,
  answererConfirmed: 0,
  lastRoundDetail: OVER,
}
const NEXT = { ...CHOOSING, gameRoundId: '2', questionerUserRoleId: 'ben', answererUserRoleId: 'ann' }

const told = (round: object): Happening => ({ type: 'told', round: round as GameRound })
function play(me: string, ...happenings: (Happening | Happening['type'])[]) {
  let game: Game = newGame(me)
  let effects: Effect[] = []
  for (const one of happenings)
    [game, effects] = next(game, typeof one === 'string' ? ({ type: one } as Happening) : one)
  return { game, dialog: game.dialog, effects: effects.map(({ type }) => type) }
}
const seen = (dialog: 'judged' | 'begun' | 'chosen'): Happening => ({ type: 'seen', dialog })

it('shows each player the round from their own side', () => {
  expect(play('ann', told(CHOOSING))).toMatchObject({ dialog: 'words', effects: ['readWords'] })
  expect(play('ben', told(CHOOSING))).toMatchObject({ dialog: undefined, effects: [] })
  expect(play('ann', told(CHOOSING), told(GUESSING)).dialog).toBe('begun')
  expect(play('ben', told(CHOOSING), told(GUESSING)).dialog).toBe('chosen')
  for (const me of ['ann', 'ben']) {
    const guessed = [told(CHOOSING), told(GUESSING), told(answered(wrong))]
    expect(play(me, ...guessed)).toMatchObject({ dialog: 'judged', effects: ['show'] })
    expect(play(me, ...guessed, seen('judged')).dialog).toBeUndefined()
    expect(play(me, ...guessed, told(OVER)).dialog).toBe('judged')
    expect(play(me, ...guessed, told(OVER), seen('judged')).dialog).toBe('result')
    expect(play(me, ...guessed, told(OVER), seen('judged'), told(BETWEEN)).dialog).toBe('result')
  }
  expect(play('ben', told(OVER), told(BETWEEN), told(NEXT))).toMatchObject({
    dialog: 'words',
    effects: ['clearChat', 'readWords'],
  })
  expect(play('ann', told(OVER), told(BETWEEN), told(NEXT))).toMatchObject({
    dialog: undefined,
    effects: ['clearChat'],
  })
})

it.each([
  ['choosing', CHOOSING, 'words', true],
  ['guessing', answered(wrong), undefined, true],
  ['the end', OVER, 'result', true],
  ['between two rounds', BETWEEN, 'result', true],
  ['the next round', NEXT, undefined, false],
])('puts who comes back into %s on the right side, and tells nothing twice', (_when, round, dialog, isDescriber) => {
  const back = play('ann', told(round))
  expect([back.dialog, describes(back.game)]).toEqual([dialog, isDescriber])
  const again = play('ann', told(round), told(round))
  expect([again.dialog, again.effects]).toEqual([dialog, []])
})

it('keeps the last round on the board until the next one begins', () => {
  const { round } = play('ann', told(BETWEEN)).game
  expect([onBoard(round!).question, lastAnswer(round!)]).toEqual(['彩虹', right])
  expect([wantsMore(round!, 'ben'), wantsMore(round!, 'ann')]).toEqual([true, false])
})

it('comes back from the question about leaving to wherever the game is by then', () => {
  expect(play('ann', told(OVER), 'leave', 'stay').dialog).toBe('result')
  expect(play('ann', told(CHOOSING), 'leave', told(GUESSING), 'stay').dialog).toBe('begun')
  expect(play('ann', told(CHOOSING), 'leave', told(GUESSING), seen('begun'), 'stay').dialog).toBeUndefined()
})

it.each<[string, Happening['type'][], Partial<ReturnType<typeof play>>]>([
  ['who waits and is refused', ['over'], { effects: ['back'] }],
  ['who waits in vain', ['unanswered'], { effects: ['back'] }],
  ['who waits no longer', ['leave', 'quit'], { effects: ['quit', 'back'] }],
  ['who leaves, and is then told that the game is over', ['leave', 'quit', 'over'], { effects: [] }],
])('leads %s away', (_who, happenings, expected) => {
  expect(play('ann', ...happenings)).toMatchObject({ ...expected, game: { phase: 'gone' } })
})

it('tells a player that the other one has left, over everything else', () => {
  expect(play('ann', told(GUESSING), 'over', told(answered(wrong)), 'leave', 'dismiss').dialog).toBe('left')
  expect(play('ann', told(GUESSING), 'over', 'quit').effects).toEqual(['back'])
  expect(play('ann', told(GUESSING), 'unanswered').game.phase).toBe('playing')
  // Both were there, and one has gone, while this phone was away.
  expect(play('ann', { type: 'over', wasPlayed: true }).dialog).toBe('left')
})
