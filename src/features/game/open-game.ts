import { gameApi } from '@/api'
import { GameStatus } from '@/base/enums'
import { GAME_PAGE } from '@/core/routes'
import { readRow, viewerOf, type ChatRow } from '@/features/chat-message/chat-row'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import type { GameInviteExtra } from '@/messages/kinds/invitations'
import { tellStatus } from './answer-game-invite'

const open: number[] = [GameStatus.WAIT_ACCEPT, GameStatus.IN_PROGRESS]

/** From the card of an invitation: to its game, or to a word that it is over. The card then tells the same. */
export async function openGameOf(chat: ChatRow) {
  const { gameGroupId: groupId, gameStatus } = readRow<GameInviteExtra>(chat).message.extra
  if (!groupId || !('toUserRoleId' in chat)) return toast('游戏信息不完整')
  const me = viewerOf(chat)
  const isSender = me === chat.fromUserRoleId
  const [mine, theirs] = isSender ? [chat.fromPid, chat.toPid] : [chat.toPid, chat.fromPid]
  try {
    const { data } = await gameApi.queryGameGroupStatus({ groupId, userRoleId: me })
    const status = data.gameGroupFontStatus ?? gameStatus
    if (status !== gameStatus) void tellStatus(chat, chat.messagekey || chat.id, status)
    if (!open.includes(status)) return toast('该局游戏已结束~')
    const toUserRoleId = isSender ? chat.toUserRoleId : chat.fromUserRoleId
    await pages.open(GAME_PAGE, {
      ...{ groupId, isInviter: true, fromUserRoleId: me, toUserRoleId },
      ...{ fromUserPid: mine, toUserPid: theirs },
    })
  } catch {
    toast('操作失败，请稍后再试')
  }
}
