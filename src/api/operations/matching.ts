import { get, post, whole } from '../operation'

export const matchingRows = {
  matchGetConfig: get('/v1/match/getConfig'),
  matchQuery: get('/v1/match/query', ['userId']),
  matchQueryV2: get('/v1/match/queryV2', ['userId']),
  matchAccept: post('/v1/match/accept', ['userRoleId']),
  matchAnswer: post('/v1/match/answer', [
    'recordId',
    'userRoleFromId',
    'userRoleToId',
    'questionId',
    'optionFrom',
    'optionTo',
  ]),
  matchChangeQuestion: get('/v1/match/changeQuestion', ['questionId']),
  queryMatchGreeting: get('/v1/sys/greet'),
  plotRandomOne: get('/v1/plot/randomOne', whole('type'), { fill: { userRoleId: 'role' } }),
  plotSend: post('/v1/plot/send', whole('plotId')),
}
