import { chatApi } from '@/api'
import type { SendContext } from './context'
import { speakerRole } from './custom-data'

/** What the back end is asked about before a message goes out. */
export interface CheckedContent {
  content: string
  messageType: number
}
export const CheckedType = { TEXT: 0, DICE: 1 } as const

/** The back end's check has not let the message pass. */
export class Refused extends Error {
  constructor() {
    super('发送失败')
  }
}

const SHOWN_TO_SENDER_ONLY = 2
const SUSPICIOUS = 1

const isChecked = ({ messageType }: CheckedContent, { group, needSensitiveWord }: SendContext) =>
  group ? needSensitiveWord : messageType === CheckedType.TEXT

/** Whether a message goes out. A fraudster sees it as sent, and nobody gets it. Rejects with `Refused`. */
export async function checkContent(
  checked: CheckedContent | undefined,
  context: SendContext,
): Promise<'send' | 'pretend'> {
  if (!checked || !isChecked(checked, context)) return 'send'
  const { group, fromRole, toRole } = context
  const reply = await chatApi
    .customSensitiveWordCheck({
      ...checked,
      type: group ? 0 : 1,
      groupId: group?.id ?? null,
      fromUserRoleId: speakerRole(fromRole).userRoleId ?? '',
      ...(!group && { toUserRoleId: toRole?.userRoleId ?? '' }),
    })
    .catch(() => null)
  const { fraudLevel, isPass } = reply?.data ?? {}
  if (!group && Number(fraudLevel) === SHOWN_TO_SENDER_ONLY) return 'pretend'
  if (isPass === true || (!group && Number(fraudLevel) === SUSPICIOUS)) return 'send'
  throw new Refused()
}
