import { CustomMessageType as Kind, FromRoleType } from '@/base/enums'
import { ageOf } from '@/base/service-clock'
import { isCustomEmoji } from '@/messages/custom-emoji'
import { messageRights } from '@/messages/kinds'
import type { ChatMessage } from '@/messages/message'
import { DisplayType } from '@/messages/system-line'
import type { ChatRow } from '@/messages/chat-row'

/** The events by which a row asks its page for what the menu offers. */
export type MenuAct =
  'copy' | 'saveEmoji' | 'reply' | 'transfer' | 'adminTransfer' | 'revoke' | 'adminRevoke' | 'delete' | 'mutiSelect'

interface MenuItem {
  act: MenuAct
  text: string
  /** In /static/chat. */
  icon: string
}

export interface MenuRights {
  /** Owner or admin of the group. */
  isAdmin: boolean
  isFriend: boolean
}

/** In seconds: so long the sender may take a message back, or move it in or out of character. */
const CHANGE_WINDOW = 120

const labels: Record<'copy' | 'saveEmoji' | 'reply' | 'toOff' | 'toOn' | 'revoke' | 'delete' | 'select', string[]> = {
  copy: ['复制', 'icon_copy_white'],
  saveEmoji: ['存表情', 'icon_add_face'],
  reply: ['回复', 'icon_reply'],
  toOff: ['转皮下', 'icon_switchtoskinoff'],
  toOn: ['转皮上', 'icon_switchtoskinon'],
  revoke: ['撤回', 'icon_revoke'],
  delete: ['删除', 'icon_delete_wite'],
  select: ['多选', 'muti_select'],
}

/** What may be done with a message now, in the order of the menu. */
export function menuItems(row: ChatRow, message: ChatMessage, { isAdmin, isFriend }: MenuRights): MenuItem[] {
  const isPlotLine = row.msgType === DisplayType.PLOT
  const isOwn = isPlotLine ? message.mine : row.msgType === DisplayType.OWN
  /** The service does not know it yet. */
  const isUnsent = Boolean(row._tempId)
  const isRecent = ageOf(row) < CHANGE_WINDOW
  const rights = messageRights(message)
  const mayRevoke = !isUnsent && (isPlotLine || rights.revoke) && (isAdmin || (isOwn && isRecent))
  const maySwitch = !isPlotLine && !isUnsent && rights.switchCharacter && isRecent && (isOwn || isAdmin)

  const items: MenuItem[] = []
  const offer = (isAllowed: boolean, label: keyof typeof labels, act: MenuAct) => {
    const [text, icon] = labels[label] as [string, string]
    if (isAllowed) items.push({ act, text, icon })
  }
  offer(isPlotLine || rights.copy, 'copy', 'copy')
  offer(!isPlotLine && message.kind === Kind.CUSTOM_EXPRESSION && isCustomEmoji(message), 'saveEmoji', 'saveEmoji')
  offer(!isPlotLine && !isUnsent && rights.quote && row.showTouziMoving !== false, 'reply', 'reply')
  const isInCharacter = Number(row.fromRoleType) === FromRoleType.SKIN_ON
  offer(maySwitch, isInCharacter ? 'toOff' : 'toOn', isOwn ? 'transfer' : 'adminTransfer')
  offer(mayRevoke, 'revoke', isOwn || isPlotLine ? 'revoke' : 'adminRevoke')
  offer(isPlotLine || isOwn ? !mayRevoke : true, 'delete', 'delete')
  offer(isFriend && !isUnsent, 'select', 'mutiSelect')
  return items
}
