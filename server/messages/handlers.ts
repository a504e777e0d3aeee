import { messageRows } from '@/api/operations/messages'
import { ResultCode } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { readExtra } from '@/base/read-extra'
import { flag, text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import type { Call } from '../handler'
import { historyMessage, messageKey } from '../messaging/history'
import type { LogEntry } from '../messaging/log'
import { checkMaySpeak } from '../moderation/mutes'
import { ownPair } from '../friends/own-pair'
import { checkNotShielded } from '../friends/shields'
import { mayTell } from '../reports/limits'
import { heardInGroup } from './own-chat'
import { switchCharacter } from './switch-character'

const LONGEST_PAGE = 200

/** A cursor behind everything: what comes with it is the last page. */
const END = '0_0_0'

interface Range {
  lastSortKey?: unknown
  startTime?: unknown
  pageSize?: unknown
}

const range = ({ lastSortKey, startTime, pageSize }: Range) => ({
  cursor: text(lastSortKey),
  since: whole(startTime),
  limit: whole(pageSize, 100, 1, LONGEST_PAGE),
})

function pageBy(
  entries: LogEntry[],
  { cursor, limit }: { cursor: string; limit: number },
  { messaging, account }: Call,
) {
  const read = messaging.history.readSequences(account.id)
  const isRead = ({ sender, session, sequence }: LogEntry) =>
    flag(sender === account.id || sequence <= (read.get(session) ?? 0))
  return {
    dataList: entries.map(entry => ({ ...historyMessage(account.id, entry), isRead: isRead(entry) })),
    lastSortKey: entries.length ? messageKey(entries.at(-1)!) : cursor || END,
    hasMore: flag(entries.length === limit),
  }
}

export const messages = answer(messageRows, {
  getHistoryMsgList(args, call) {
    const { messaging, account } = call
    const page = range(args)
    const entries = messaging.history.ofAccount(account.id, { ...page, kind: whole(args.imMsgZovType) })
    const { dataList, ...position } = pageBy(entries, page, call)
    // The messages of later pages tell by themselves what was revoked.
    return {
      dataList,
      extData: { ...position, logList: page.cursor ? [] : messaging.history.log(account.id, page.since) },
    }
  },

  getHistoryMsgListSingleFriend(args, call) {
    const { messaging, account } = call
    const page = range(args)
    const session = genR2RSid(ownPair(call, args.userRoleIdA, args.userRoleIdB))
    const entries = messaging.history.ofSession(account.id, session, page)
    const { dataList, ...position } = pageBy(entries, page, call)
    return { dataList, extData: { ...position, logList: [] } }
  },

  /** The account's devices are told which one it was, with all that it says. */
  delmessage(args, call) {
    const { messaging, account, checked } = call
    checked([args.groupId, args.txImMsgId])
    const entry = whole(args.msgType)
      ? heardInGroup(call, text(args.groupId), whole(args.msgseq))
      : messaging.history.findByKey(account.id, text(args.txImMsgId))
    if (entry) messaging.deleteFor(account.id, entry)
  },

  /** Only the sender's own message; whoever has blocked the role does not get it again. */
  msgLogSwitchRoletype({ msgKey, fromRoleType }, call) {
    const { database, messaging, account, roleId } = call
    const entry =
      messaging.history.find(account.id, text(msgKey)) ?? messaging.history.findByKey(account.id, text(msgKey))
    const { fromUserRoleId, toUserRoleId } = readExtra(entry?.customData)
    if (!entry) throw new Refusal('该消息不存在')
    if (entry.sender !== account.id || fromUserRoleId !== roleId)
      throw new Refusal('只能切换自己的消息', ResultCode.NO_AUTHC)
    checkMaySpeak(database, roleId)
    checkNotShielded(database, roleId, text(toUserRoleId), '切换')
    switchCharacter(call, entry, whole(fromRoleType))
  },

  saveErrorMsg({ msgType, ...details }, call) {
    const { database, account, log } = call
    const report = JSON.stringify(details).slice(0, 20_000)
    if (!mayTell(call, report)) return
    database.insert('errorReports', {
      userId: account.id,
      msgType: whole(msgType),
      details: report,
      createdAt: Date.now(),
    })
    log(`The app reports an error (${whole(msgType)}): ${report.slice(0, 300)}`)
  },
})
