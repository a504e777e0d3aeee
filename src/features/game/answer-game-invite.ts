import { gameApi } from '@/api'
import { GameStatus, type CustomMessageType } from '@/base/enums'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { pages, type Ways } from '@/host/pages'
import { changeCard } from '@/messaging/send/change-card'
import { database } from '@/messaging/store/database'
import { GAME_PAGE } from '@/core/routes'
import { comes } from './coming'

export interface InviteIds {
  messageId: string
  gameGroupId: string
  fromUserRoleId: string
  toUserRoleId: string
}
type Ids = Partial<InviteIds>

/** Tells why the answer cannot be given, if so. */
function isComplete(ids: Ids, failed: string): ids is InviteIds {
  const { messageId, gameGroupId, fromUserRoleId, toUserRoleId } = ids
  if (!messageId) toast(`${failed}，请重试`)
  else if (!gameGroupId) toast(`${failed}，游戏信息不完整`)
  else if (!fromUserRoleId || !toUserRoleId) toast(`${failed}，角色信息不完整`)
  else return true
  return false
}

async function findCard(messageId: string) {
  const { items } = await database.queryItemsbykey({ tableName: 'message', key: 'messagekey', keyvalue: messageId })
  return items[0]
}
type Card = NonNullable<Awaited<ReturnType<typeof findCard>>>

export async function tellStatus(card: Card, messageId: string, gameStatus: GameStatus) {
  const isStored = await changeCard<typeof CustomMessageType.GAME_NSWC_MESSAGE>(card, { gameStatus })
  if (isStored) events.emit('GAME_NSWC_STATUS_CHANGED', { messageId, gameStatus })
}

export const acceptGameInvite = comes(async (ids: Ids = {}, here: Ways = pages.here()) => {
  if (!isComplete(ids, '接受失败')) return
  const { messageId, gameGroupId: groupId, fromUserRoleId, toUserRoleId } = ids
  let card: Card | undefined
  try {
    card = await findCard(messageId)
  } catch {
    return toast('接受失败，查询消息出错')
  }
  if (!card) return toast('接受失败，消息不存在')
  try {
    await gameApi.acceptNSWCGame({ groupId, fromUserRoleId, toUserRoleId })
  } catch {
    return toast('接受失败，请稍后再试')
  }
  void tellStatus(card, messageId, GameStatus.IN_PROGRESS)
  await here.open(GAME_PAGE, { groupId, isInviter: false, fromUserRoleId, toUserRoleId, messageId })
})

/** The other side hears of it also when the card is not on this device. */
export async function refuseGameInvite(ids: Ids = {}) {
  if (!isComplete(ids, '拒绝失败')) return
  const { messageId, gameGroupId, toUserRoleId } = ids
  try {
    await gameApi.refuseNSWCGame({ groupId: gameGroupId, userRoleId: toUserRoleId })
  } catch {
    return toast('拒绝失败，请稍后再试')
  }
  const card = await findCard(messageId).catch(() => undefined)
  if (card) void tellStatus(card, messageId, GameStatus.REFUSED)
  toast('已拒绝游戏邀请')
}
