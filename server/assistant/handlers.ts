/*
 * Serves what the app asks about the assistant outside its socket: a token to connect with, the
 * quota, the history and the feedback on answers. History and feedback work on the rounds that
 * `ask` stores, and are limited to the account of the call.
 */
import { assistantRows } from '@/api/operations/assistant'
import { ResultCode } from '@/base/enums'
import { flag, pageOf, pageRange, text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import { quotaOf } from './rounds'
import { issueToken } from './token'

const [LIKE, DISLIKE] = [1, 2]

interface Round {
  number: number
  requestId: string
  question: string
  answer: string
  opinion: number
}

/** What was said of a round, the newest first. */
function entriesOf({ number, requestId, question, answer, opinion }: Round) {
  // The question keeps these zeros; only the answer carries the opinion.
  const said = { requestId, isLike: flag(0), isDislike: flag(0) }
  return [
    {
      ...said,
      id: `${number}a`,
      role: 'ai',
      content: answer,
      isLike: flag(opinion === LIKE),
      isDislike: flag(opinion === DISLIKE),
    },
    { ...said, id: `${number}q`, role: 'user', content: question },
  ]
}

export const assistant = answer(assistantRows, {
  getImToken(_, { account, settings, token }) {
    if (account.isVisit) throw new Refusal('请先登录', ResultCode.NO_SUPPORT_VISIT)
    return { token: issueToken({ settings }, account.id, token) }
  },

  getQuota: (_, call) => quotaOf(call, call.account.id),

  getHistory(args, { database, account }) {
    // That of the operator's characters: their page is only shown here, and keeps none.
    if (whole(args.bizType)) return pageOf([], args)
    const { pageNum, pageSize, offset } = pageRange(args)
    const { rounds } = database.one<{ rounds: number }>(
      'select count(*) as rounds from assistantRounds where userId = ?',
      account.id,
    )!
    // Pages count entries, the table counts rounds, two entries each. Page 2 of size 3 has offset
    // 3: it skips one round, reads up to three, and cuts entries 1 to 3 out of them, starting with
    // the question of the second newest round.
    const first = Math.floor(offset / 2)
    const read = database.all<Round>(
      'select * from assistantRounds where userId = ? order by number desc limit ? offset ?',
      ...[account.id, Math.ceil(pageSize / 2) + 1, first],
    )
    const totalNum = 2 * rounds
    return {
      dataList: read.flatMap(entriesOf).slice(offset - 2 * first, offset - 2 * first + pageSize),
      pageNum,
      totalNum,
      totalPage: Math.ceil(totalNum / pageSize),
      hasMore: flag(totalNum > offset + pageSize),
    }
  },

  handleFeedback({ requestId, feedbackType, isSet }, { database, account }) {
    // An unknown type counts as 0 and so clears the opinion, as does an `isSet` of 0. Without
    // `isSet` the opinion is set.
    const opinion = [LIKE, DISLIKE].includes(whole(feedbackType)) ? whole(feedbackType) : 0
    // The id is cut to 64 characters just as the socket cuts it before storing, so a longer one
    // still finds its round.
    const isKnown = database.run(
      'update assistantRounds set opinion = ? where userId = ? and requestId = ?',
      ...[isSet === undefined || flag(isSet) ? opinion : 0, account.id, text(requestId, 64)],
    )
    if (!isKnown) throw new Refusal('这条回答已经不在了')
    return null
  },
})
