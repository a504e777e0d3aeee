import { CustomMessageType as Kind, GameStatus } from '@/base/enums'
import { genR2RSid, sameId } from '@/base/ids'
import { readExtra, writeExtra } from '@/base/read-extra'
import { events } from '@/host/events'
import { messageRow } from '@/messages/rows'
import { database } from '@/messaging/store/database'
import { useChatStore } from '@/stores/chat'
import { useUserStore } from '@/stores/user'
import { isOfNow, type Incoming } from './incoming'

/** False for what the user has sent from another device, and for what strangers send to teens. */
const isOffered = ({ from, me, meta }: Incoming) =>
  from !== me && !useUserStore().isClosedToTeen(genR2RSid([meta.fromUserRoleId ?? '', meta.toUserRoleId ?? '']))

export function offerGame(message: Incoming) {
  const { gameGroupId = '', gameStatus = GameStatus.WAIT_ACCEPT } = message.extra
  // An invitation that is sent again may come when its game is over.
  if (!isOffered(message) || !isOfNow(message) || gameStatus !== GameStatus.WAIT_ACCEPT) return
  const { fromUserRoleId = '', fromUserRoleName, fromPid, fromUserHeadIcon } = message.meta
  const { toUserRoleId = '', toUserRoleName, toPid } = message.meta
  const { getUserAvatarInfo, forceUpdateUserAvatar } = useUserStore()
  const known = getUserAvatarInfo(fromUserRoleId)
  void forceUpdateUserAvatar(fromUserRoleId)
  events.emit('RECEIVE_GAME_INVITE', {
    roleName: fromUserRoleName,
    pid: fromPid,
    avatar: known?.avatar || fromUserHeadIcon,
    avatarFrame: known?.avatarFrame,
    toRoleName: toUserRoleName,
    toPid,
    extraData: {
      messageId: message.key,
      gameGroupId,
      fromUserRoleId,
      toUserRoleId,
    },
  })
}

export function offerBond(message: Incoming) {
  const { cardItem = {}, positionType = '', members = [], declaration = '', bondApplyId } = message.extra
  if (!isOffered(message) || !bondApplyId || !useChatStore().pushOneReceivedBondApplyId(bondApplyId)) return
  const chat = messageRow(message)
  events.emit('RECEIVE_RELATIONSHIP_APPLY', { cardItem, positionType, members, declaration, bondApplyId, chat })
}

export function offerApprenticeship(message: Incoming) {
  const { cardItem = {}, declaration = '', apprenticeApplyId } = message.extra
  if (!isOffered(message) || !apprenticeApplyId) return
  if (!useChatStore().pushOneReceivedApprenticeApplyId(apprenticeApplyId)) return
  events.emit('RECEIVE_APPRENTICE_APPLY', { cardItem, declaration, apprenticeApplyId, chat: messageRow(message) })
}

/**
 * A release of a bond is settled by the second message about it in the same chat: both cards then show that. A single
 * one in each chat only asks the members of a group.
 */
export async function settleReleases(messages: Incoming[]) {
  const ids = new Set(
    messages
      .map(({ extra }) => extra.bondApplyId)
      .filter(Boolean)
      .map(String),
  )
  for (const bondApplyId of ids) {
    const { items } = await database.queryItems({
      tableName: 'message',
      where: 'imMsgZovType = ? and instr(extra, ?)',
      args: [String(Kind.RELATIONSHIP_CARD_CANCEL), bondApplyId],
    })
    const cards = items
      .map(({ id, roleSessionId, extra }) => ({ id, chat: roleSessionId, extra: readExtra(extra) }))
      .filter(({ extra }) => sameId(extra.bondApplyId, bondApplyId))
    if (cards.length === new Set(cards.map(({ chat }) => chat)).size) continue
    await database.updateItemsById({
      tableName: 'message',
      ids: cards.map(({ id }) => id),
      kvs: cards.map(({ extra }) => ({ extra: writeExtra({ ...extra, isAccepted: true }) })),
    })
    events.emit('RELATIONSHIP_CANCEL_STATUS_CHANGED', bondApplyId, { isAccepted: true })
  }
}
