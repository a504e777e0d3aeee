import { matchingRows } from '@/api/operations/matching'
import { CustomMessageType } from '@/base/enums'
import { text, whole } from '../arguments'
import { dictionary } from '../system/dictionary'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { recordId } from '../ids'
import { matchQuestions, randomQuestion } from './match-questions'
import { acceptMatch, offerMatch, wasMatched } from './matches'
import { notifyRoles } from '../messages/notices-between-roles'
import { keepPace } from '../moderation/pace'
import { planet } from '../planets/planets'
import { plotLines, plotLinesOf } from './plot-lines'
import { checkNotShielded } from '../friends/shields'
import { userRoleRow } from '../roles/user-roles'
import { countBetween } from '../tasks/progress'

interface MatchRecord {
  id: string
  userRoleIdFrom: string
  userRoleIdTo: string
  questionId: string
  optionFrom: string
  optionTo: string | null
}

const question = (id: unknown) => {
  const found = matchQuestions.find(one => one.id === text(id))
  if (!found) throw new Refusal('该问题不存在')
  return found
}

function checkedOption(id: string, option: unknown) {
  const { optionList } = question(id)
  if (!optionList.some(({ key }) => key === text(option))) throw new Refusal('请选择一个选项')
  return text(option)
}

/** The card with what is known of it, in the name of the one who has just answered. */
function tell(call: Call, { id, userRoleIdFrom, userRoleIdTo, questionId, optionFrom, optionTo }: MatchRecord) {
  const asked = optionTo !== null
  notifyRoles(call, {
    from: asked ? userRoleIdTo : userRoleIdFrom,
    to: asked ? userRoleIdFrom : userRoleIdTo,
    kind: CustomMessageType.MATCH_QUESTION,
    text: asked ? '完成了缘分检测' : '向你发起缘分检测',
    extra: { question: question(questionId), optionFrom, recordId: id, ...(asked && { optionTo }) },
  })
}

const FROM_OWN_WORLD = 2

export const matching = answer(matchingRows, {
  matchGetConfig: () => dictionary.matchConfig,

  matchQueryV2: (_, { database, account }) =>
    account.currentRoleId ? offerMatch(database, account.id, account.currentRoleId) : null,

  matchAccept(_, { database, roleId }) {
    acceptMatch(database, roleId)
    return randomQuestion()
  },

  matchChangeQuestion: ({ questionId }) => randomQuestion(text(questionId)),

  /** Whoever answers calls itself "from", also the one who was asked. */
  matchAnswer(args, call) {
    const { database, roleId: me } = call
    const peer = text(args.userRoleToId)
    checkNotShielded(database, me, peer, '互动')
    keepPace(call, call.account.id)

    if (!text(args.recordId)) {
      if (!wasMatched(database, me, peer)) throw new Refusal('这次缘分已经溜走了')
      const questionId = text(args.questionId)
      const record = {
        id: recordId(),
        userRoleIdFrom: me,
        userRoleIdTo: peer,
        questionId,
        optionFrom: checkedOption(questionId, args.optionFrom),
        optionTo: null,
      }
      database.insert('matchRecords', { ...record, createdAt: Date.now() })
      countBetween(call, me, peer, 'match', peer)
      return tell(call, record)
    }

    call.checked(args.recordId)
    const record = database.one<MatchRecord>('select * from matchRecords where id = ?', text(args.recordId))
    if (record?.userRoleIdTo !== me || record.userRoleIdFrom !== peer) throw new Refusal('这次缘分已经溜走了')
    if (record.optionTo !== null) throw new Refusal('你已经回答过了')
    const optionTo = checkedOption(record.questionId, args.optionTo)
    database.run('update matchRecords set optionTo = ? where id = ?', optionTo, record.id)
    countBetween(call, me, peer, 'match', peer)
    tell(call, { ...record, optionTo })
  },

  /** Type 2 asks for a scene from the role's own world. Lines that the account has not used come first. */
  plotRandomOne({ type }, { database, account, roleId }) {
    const home = planet(database, userRoleRow(database, roleId)!.planetId)?.name ?? ''
    const own = whole(type) === FROM_OWN_WORLD ? plotLinesOf(home) : []
    const lines = own.length ? own : plotLines
    const used = new Set(
      database
        .all<{ plotId: string }>('select plotId from plotUses where userId = ?', account.id)
        .map(use => use.plotId),
    )
    const fresh = lines.filter(({ plotId }) => !used.has(plotId))
    const choice = fresh.length ? fresh : lines
    return choice[Math.floor(Math.random() * choice.length)]!
  },

  plotSend: ({ plotId }, { database, account }) =>
    void database.run('insert or replace into plotUses values (?, ?, ?)', account.id, text(plotId, 50), Date.now()),
})
