import { post } from '../operation'
import type { Page } from '../records/common'
import type { GameAnswer, GameGroup, GameGuess, GameMessage, GameQuestion, GameRound } from '../records/game'

export const wordGameRows = {
  createGameGroup: post(
    '/v1/youSayIGuessGame/group/secure/create',
    'type fromUserRoleId toUserRoleId',
  ).reply<GameGroup>(),
  queryGameGroupStatus: post('/v1/youSayIGuessGame/group/secure/detail', 'groupId userRoleId').reply<{
    gameGroupFontStatus: number
  }>(),
  queryNSWCGameChatList: post(
    '/v1/youSayIGuessGame/group/secure/findMsgList',
    'groupId gameRoundId lastSortKey pageNum pageSize',
  ).reply<Page<GameMessage>>(),
  cancelNSWCGame: post('/v1/youSayIGuessGame/round/secure/cancel', 'groupId userRoleId'),
  refuseNSWCGame: post('/v1/youSayIGuessGame/round/secure/refuse', 'groupId userRoleId'),
  acceptNSWCGame: post('/v1/youSayIGuessGame/round/secure/accept', 'groupId fromUserRoleId toUserRoleId', {
    actingRole: 'toUserRoleId',
  }),
  leaveNSWCGame: post('/v1/youSayIGuessGame/round/secure/leave', 'groupId userRoleId'),
  oneMoreNSWCGame: post('/v1/youSayIGuessGame/round/secure/oneMore', 'groupId userRoleId'),
  queryNSWCGameRoundDetail: post('/v1/youSayIGuessGame/round/secure/detail', 'groupId userRoleId').reply<GameRound>(),
  queryNSWCGameAnswerRecordList: post('/v1/youSayIGuessGame/round/secure/answerRecordList', 'groupId userRoleId').reply<
    GameAnswer[]
  >(),
  queryNSWCGameQuestionList: post('/v1/youSayIGuessGame/question/secure/list', 'groupId pageSize').reply<
    GameQuestion[]
  >(),
  submitNSWCGameAnswer: post(
    '/v1/youSayIGuessGame/question/secure/submit',
    'isCustomQuestion questionId question questionTip groupId userRoleId',
  ),
  checkNSWCGameAnswer: post(
    '/v1/youSayIGuessGame/question/secure/checkAnswer',
    'answer groupId userRoleId',
  ).reply<GameGuess>(),
}
