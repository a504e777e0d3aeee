import { gameApi } from '@/api'
import { beginWait } from '@/base/delays'
import { GameGroupType, GameStatus } from '@/base/enums'
import { GAME_PAGE } from '@/core/routes'
import { readRow, viewerOf, type ChatRow } from '@/messages/chat-row'
import { toast } from '@/host/notices'
import { pages } from '@/host/pages'
import type { GameInviteExtra } from '@/messages/kinds/invitations'
import type { SendContext } from '@/messaging/send/context'
import { speakerRole } from '@/messaging/send/custom-data'
import { noteCard } from '@/messaging/card-states'
import { acceptGameInvite, tellStatus } from './answer-game-invite'
import { inviteToGame } from './deeds'

/** Invites the other role of a chat, and waits for it on the game's page. */
export async function beginGame({ list, fromRole, toRole, ...to }: SendContext & { roleType?: number }) {
  const here = pages.here()
  const isOnTime = beginWait()
  const [me, peer] = [speakerRole(fromRole), toRole!]
  const ids = { fromUserRoleId: me.userRoleId!, toUserRoleId: peer.userRoleId! }
  const { data } = await inviteToGame(
    { ...ids, type: GameGroupType.GAME },
    { to: { ...to, fromRole: me, toRole: peer } },
    list,
  )
  if (!isOnTime()) return // its card in the chat leads there
  await here.open(GAME_PAGE, {
    groupId: data.groupId,
    isInviter: true,
    ...ids,
    fromUserPid: me.pid,
    toUserPid: peer.pid,
  })
}

const open: number[] = [GameStatus.WAIT_ACCEPT, GameStatus.IN_PROGRESS]

/** From the card of an invitation: to its game, or to a word that it is over. The card then tells the same. */
export async function openGameOf(chat: ChatRow) {
  const { gameGroupId: groupId, gameStatus } = readRow<GameInviteExtra>(chat).message.extra
  if (!groupId || !('toUserRoleId' in chat)) return toast('游戏信息不完整')
  const here = pages.here()
  const me = viewerOf(chat)
  const isSender = me === chat.fromUserRoleId
  const [mine, theirs] = isSender ? [chat.fromPid, chat.toPid] : [chat.toPid, chat.fromPid]
  try {
    const { data } = await gameApi.queryGameGroupStatus({ groupId, userRoleId: me })
    const status = data.gameGroupFontStatus ?? gameStatus
    const messageId = chat.messagekey || chat.id
    noteCard('game', groupId, { gameStatus: status }).catch(() => {}) // told again at the next tap
    if (status !== gameStatus) void tellStatus(chat, messageId, status)
    if (!open.includes(status)) return toast('该局游戏已结束~')
    const toUserRoleId = isSender ? chat.toUserRoleId : chat.fromUserRoleId
    // Whoever is invited accepts by coming.
    if (!isSender && status === GameStatus.WAIT_ACCEPT) {
      return acceptGameInvite({ messageId, gameGroupId: groupId, fromUserRoleId: toUserRoleId, toUserRoleId: me }, here)
    }
    await here.open(GAME_PAGE, {
      groupId,
      isInviter: true,
      fromUserRoleId: me,
      toUserRoleId,
      fromUserPid: mine,
      toUserPid: theirs,
    })
  } catch {
    toast('操作失败，请稍后再试')
  }
}
