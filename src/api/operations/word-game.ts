import { post, whole } from '../operation'

export const wordGameRows = {
  createGameGroup: post('/v1/youSayIGuessGame/group/secure/create', whole('type', 'fromUserRoleId', 'toUserRoleId')),
  queryGameGroupStatus: post('/v1/youSayIGuessGame/group/secure/detail', whole('groupId', 'userRoleId')),
  queryNSWCGameChatList: post(
    '/v1/youSayIGuessGame/group/secure/findMsgList',
    whole('groupId', 'gameRoundId', 'lastSortKey', 'pageNum', 'pageSize'),
  ),
  cancelNSWCGame: post('/v1/youSayIGuessGame/round/secure/cancel', whole('groupId', 'userRoleId')),
  refuseNSWCGame: post('/v1/youSayIGuessGame/round/secure/refuse', whole('groupId', 'userRoleId')),
  acceptNSWCGame: post('/v1/youSayIGuessGame/round/secure/accept', whole('groupId', 'fromUserRoleId', 'toUserRoleId')),
  leaveNSWCGame: post('/v1/youSayIGuessGame/round/secure/leave', whole('groupId', 'userRoleId')),
  oneMoreNSWCGame: post('/v1/youSayIGuessGame/round/secure/oneMore', whole('groupId', 'userRoleId')),
  queryNSWCGameRoundDetail: post('/v1/youSayIGuessGame/round/secure/detail', whole('groupId', 'userRoleId')),
  queryNSWCGameAnswerRecordList: post(
    '/v1/youSayIGuessGame/round/secure/answerRecordList',
    whole('groupId', 'userRoleId'),
  ),
  queryNSWCGameQuestionList: post('/v1/youSayIGuessGame/question/secure/list', whole('groupId', 'pageSize')),
  submitNSWCGameAnswer: post(
    '/v1/youSayIGuessGame/question/secure/submit',
    whole('isCustomQuestion', 'questionId', 'question', 'questionTip', 'groupId', 'userRoleId'),
  ),
  checkNSWCGameAnswer: post(
    '/v1/youSayIGuessGame/question/secure/checkAnswer',
    whole('answer', 'groupId', 'userRoleId'),
  ),
}
