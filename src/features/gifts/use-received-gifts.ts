import { CustomMessageType as Kind } from '@/base/enums'
import { sameId } from '@/base/ids'
import { readRow, type ChatRow } from '@/messages/chat-row'
import { onShow, page } from '@/host/pages'
import type { GiftExtra } from '@/messages/kinds/gifts'
import { database } from '@/messaging/store/database'
import { useUserStore } from '@/stores/user'
import { showGift } from './prompts'

/** Cheaper gifts play when they are tapped. */
const PRECIOUS = 90

/** In set-up of a chat page: a precious gift that has come plays once, as soon as its receiver looks at the chat. */
export function useReceivedGifts(rows: () => ChatRow[]) {
  const { isInFront } = page()
  const { user } = useUserStore()
  const giftOf = (row: ChatRow) => readRow<GiftExtra>(row).message.extra
  const worthOf = (row: ChatRow) => Number(giftOf(row).gift?.qib) || 0
  const isNew = (row: ChatRow) =>
    Number(row.imMsgZovType) === Kind.GIFT_MESSAGE && row.flow === 'in' && !Number(row.isRead) && !Number(row.isRevoke)
  /** In groups others see it too. */
  const isMine = (row: ChatRow) => !('groupid' in row) || sameId(giftOf(row).informUserId, user.id)

  /** Of several the most precious one. */
  async function play() {
    if (!isInFront()) return
    const gifts = rows().filter(row => isNew(row) && worthOf(row) >= PRECIOUS && isMine(row))
    if (!gifts.length) return
    for (const row of gifts) row.isRead = 1
    const ids = gifts.map(row => row.id)
    const tableName = 'groupid' in gifts[0]! ? 'groupmessage' : 'message'
    void database.updateItemsById({ tableName, ids, kvs: ids.map(() => ({ isRead: 1 })) }).catch(() => {})
    const [best] = gifts.sort((one, other) => worthOf(other) - worthOf(one) || other.time - one.time)
    const { gift = {}, count = 1 } = giftOf(best!)
    await showGift({ gift, count, isReceived: true })
  }

  onShow(play)
  return play
}
