import { chatApi } from '@/api'
import { session } from '@/api/session'
import { ErrorReportType } from '@/base/enums'
import { teenRefusals } from '@/base/teen-mode'
import { toast } from '@/host/notices'
import { messageTypes, type Message } from '../client/types'
import type { SendContext } from './context'
import { speakerRole } from './custom-data'

const FAILED = '发送失败，请稍后再试'

/** What the user reads, by the code of the messaging service. */
export const imSendErrorTexts: Record<number, string> = {
  10002: FAILED,
  10004: FAILED,
  10007: '您暂无权限执行此操作',
  10010: '群聊不存在或已被解散',
  10015: '群聊不存在或已被解散',
  10016: '消息违规，无法发送',
  10017: '您已被禁言',
  10018: teenRefusals.strangers,
  10019: '你已删除该角色，无法发送',
  10023: '发送频率过高，请稍等片刻',
  20001: FAILED,
  20002: '登录已过期，请重新登录',
  20003: '对方用户已注销',
  20004: '网络异常，请重试',
  20005: FAILED,
  20006: '消息违规，无法发送',
  80002: '消息内容过长，无法发送',
  90009: '您暂无权限执行此操作',
  90012: '对方用户已注销',
  90048: '对方用户已注销',
  90992: FAILED,
  91000: FAILED,
  93000: '消息内容过长，无法发送',
}

function reportedContent({ type, payload }: Message) {
  if ('text' in payload) return payload.text
  if ('data' in payload) return `${payload.data} ${payload.description}`
  return type === messageTypes.MSG_IMAGE ? '[图片]' : ''
}

interface FailedSend {
  message: Message
  error: { code?: number; message: string }
  context: SendContext
  /** Of whoever asked for the send. */
  callStack?: string
}

/** The record of a failed send, for the back end. */
export function reportSendError({ message, error, context, callStack }: FailedSend) {
  const { group, toRole, fromRole } = context
  chatApi
    .saveErrorMsg({
      msgType: group ? ErrorReportType.GROUP : ErrorReportType.GENERAL,
      userId: session.userId(),
      userRoleIdA: speakerRole(fromRole).userRoleId,
      userRoleIdB: toRole?.userRoleId ?? '',
      groupId: group?.id ?? '',
      txImMsgId: message.ID,
      content: reportedContent(message),
      errorInfo: JSON.stringify({ code: error.code, message: error.message }),
      msgTime: message.time,
      callStack,
    })
    .catch(() => {})
}

export const toastSendError = ({ code }: { code?: number }) => toast(imSendErrorTexts[code!] ?? FAILED)
