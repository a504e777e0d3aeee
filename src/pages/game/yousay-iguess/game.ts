import type { GameAnswer, GameRound } from '@/api/records/game'
import { GameStage as Stage } from '@/base/enums'
import { sameId } from '@/base/ids'

/** What lies over the board. */
export type Dialog =
  /** The describer picks a word. */
  | 'words'
  /** Guessing begins, for one and the other. */
  | 'begun'
  | 'chosen'
  /** The guesser writes an answer. */
  | 'answer'
  /** What became of the last answer. */
  | 'judged'
  /** The end of the round. */
  | 'result'
  | 'leaving'
  | 'left'

/** Without an id the describer has thought of it. */
export interface ChosenWord {
  question: string
  questionTip: string
  questionId?: string
}

/** The game as one of its two players sees it. */
export interface Game {
  /** The own role. */
  me: string
  phase: 'waiting' | 'playing' | 'gone'
  /** As the back end has told it last. */
  round?: GameRound
  dialog?: Dialog
  /** What the question about leaving covers. */
  covered?: Dialog
}

export const newGame = (me: string): Game => ({ me, phase: 'waiting' })

export type Happening =
  /** However it was learned: from a notice, on coming back, from another device. */
  | { type: 'told'; round: GameRound }
  /** The game has ended, or the other one has left it: `wasPlayed` tells it from one that never began. */
  | { type: 'over'; wasPlayed?: boolean }
  /** Nobody came. */
  | { type: 'unanswered' }
  /** What shows for a moment has been shown. */
  | { type: 'seen'; dialog: Dialog }
  | { type: 'guess' | 'dismiss' | 'leave' | 'stay' | 'quit' }

export type Effect =
  /** Nothing of the last round stays in the chat. */
  | { type: 'clearChat' }
  | { type: 'readWords' }
  /** `seen` follows after so many milliseconds. */
  | { type: 'show'; dialog: Dialog; time: number }
  /** Tells the back end that the player is gone. */
  | { type: 'quit'; waiting: boolean }
  | { type: 'back' }

const A_MOMENT = 1500
const VERDICT = 2000

/** Between two rounds the back end names the players of the next one, who change places. */
export const describerOf = ({ status, questionerUserRoleId, answererUserRoleId }: GameRound) =>
  status === Stage.BETWEEN ? answererUserRoleId : questionerUserRoleId
export const guesserOf = ({ status, questionerUserRoleId, answererUserRoleId }: GameRound) =>
  status === Stage.BETWEEN ? questionerUserRoleId : answererUserRoleId

export const describes = ({ me, round }: Game) => round !== undefined && sameId(describerOf(round), me)

/** Of the round that is on the board: its word, once this player may know it, and what was answered. */
export const onBoard = (round: GameRound) => (round.status === Stage.BETWEEN && round.lastRoundDetail) || round

export const isOver = ({ status }: GameRound) => status === Stage.OVER || status === Stage.BETWEEN
export const isChosen = ({ status }: GameRound) => status !== Stage.CHOOSING

export const wantsMore = (round: GameRound, userRoleId: string) =>
  round.status === Stage.BETWEEN &&
  Boolean(sameId(userRoleId, round.questionerUserRoleId) ? round.questionerConfirmed : round.answererConfirmed)

export const lastAnswer = (round: GameRound): GameAnswer | undefined => onBoard(round).answerRecords.at(-1)

/** Over the question about leaving, and the word that the other one has left, nothing else comes up. */
const put = (game: Game, dialog: Dialog | undefined): Game => {
  if (game.dialog === 'left') return game
  return game.dialog === 'leaving' ? { ...game, covered: dialog } : { ...game, dialog }
}

const shown = (game: Game) => (game.dialog === 'leaving' ? game.covered : game.dialog)

const forAMoment = (game: Game, dialog: Dialog, time: number): [Game, Effect[]] => [
  put(game, dialog),
  [{ type: 'show', dialog, time }],
]

function hear(before: Game, round: GameRound): [Game, Effect[]] {
  const last = before.round
  const game: Game = { ...before, phase: 'playing', round }
  if (last?.gameRoundId !== round.gameRoundId) {
    const clear: Effect[] = last ? [{ type: 'clearChat' }] : []
    if (isOver(round)) return [put(game, 'result'), clear]
    if (isChosen(round) || !describes(game)) return [put(game, undefined), clear]
    return [put(game, 'words'), [...clear, { type: 'readWords' }]]
  }
  const answers = onBoard(round).answerRecords.length
  if (answers > onBoard(last).answerRecords.length) return forAMoment(game, 'judged', VERDICT)
  if (isChosen(round) && !isChosen(last)) return forAMoment(game, describes(game) ? 'begun' : 'chosen', A_MOMENT)
  return [isOver(round) && shown(game) !== 'judged' ? put(game, 'result') : game, []]
}

/** Behind a verdict the round goes on, or has ended. */
const after = (game: Game, dialog: Dialog): Game => {
  if (shown(game) !== dialog) return game
  return put(game, dialog === 'judged' && game.round && isOver(game.round) ? 'result' : undefined)
}

const passing: (Dialog | undefined)[] = ['begun', 'chosen', 'judged', 'answer']

export function next(game: Game, happening: Happening): [Game, Effect[]] {
  if (game.phase === 'gone') return [game, []]
  const isWaiting = game.phase === 'waiting'
  const gone: Game = { ...game, phase: 'gone', dialog: undefined }
  switch (happening.type) {
    case 'told':
      return hear(game, happening.round)
    case 'over':
      if (isWaiting && !happening.wasPlayed) return [gone, [{ type: 'back' }]]
      return [{ ...game, phase: 'playing', dialog: 'left' }, []]
    case 'unanswered':
      return isWaiting ? [gone, [{ type: 'back' }]] : [game, []]
    case 'seen':
      return [after(game, happening.dialog), []]
    case 'guess':
      return [put(game, 'answer'), []]
    case 'dismiss':
      return [game.dialog && passing.includes(game.dialog) ? after(game, game.dialog) : game, []]
    case 'leave':
      return game.dialog === 'left' || game.dialog === 'leaving'
        ? [game, []]
        : [{ ...game, dialog: 'leaving', covered: game.dialog }, []]
    case 'stay':
      return game.dialog === 'leaving' ? [{ ...game, dialog: game.covered, covered: undefined }, []] : [game, []]
    case 'quit': {
      const quit: Effect[] = game.dialog === 'left' ? [] : [{ type: 'quit', waiting: isWaiting }]
      return [gone, [...quit, { type: 'back' }]]
    }
  }
}
