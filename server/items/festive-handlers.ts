/*
 * Lists and opens the festive packs an account holds. Opening takes one pack off the count, then
 * hands out its contents one by one: things to wear are bound to a role, and the rest goes into
 * the bag of that role's player. A pack for two needs a friend, whom friendOf checks; with any
 * other pack everything falls to the role that opens it.
 */
import { anniversaryRows } from '@/api/operations/anniversary'
import { text } from '../arguments'
import { areFriends } from '../friends/friends'
import { checkNotShielded } from '../friends/shields'
import { answer, Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { userRoleRow } from '../roles/user-roles'
import { addToBag } from './bag'
import { bindItem, decorationTypes, wearItem } from './decorations'
import { contentsOf, FOR_FRIEND, FOR_TWO, takePack, takeStock } from './festive-packs'
import { letterIn } from './items'

/** Who gets the other half of a pack for two. */
function friendOf({ database, account, roleId }: Call, friendUserRoleId: unknown) {
  const friend = userRoleRow(database, text(friendUserRoleId))
  if (!friend || !areFriends(database, roleId, friend.id)) throw new Refusal('你们还不是好友')
  if (friend.userId === account.id) throw new Refusal('不能送礼物给自己')
  checkNotShielded(database, roleId, friend.id, '赠送')
  return friend
}

export const festivePacks = answer(anniversaryRows, {
  getBoughtFestiveGiftList: (_, { database, account }) => ({ dataList: takeStock(database, account.id) }),

  /**
   * What can be worn is bound to the roles, the rest goes into the bags of who plays them. Answers the id under which a
   * friend's part stands among the gifts of things to wear.
   */
  useFestiveGift({ packId, friendUserRoleId, blessings }, call) {
    const { database, account, roleId } = call
    const pack = database.one<{ id: string; name: string; type: number }>(
      'select * from festivePacks where id = ?',
      text(packId),
    )
    // The count drops before the friend and the contents are checked, so a Refusal further down
    // has to undo it; the tests expect the pack to be still there after one.
    if (!pack || !takePack(database, account.id, pack.id)) throw new Refusal('背包里没有这个礼包了')
    const own = userRoleRow(database, roleId)!
    // With the same object under both names, content marked FOR_FRIEND in a pack that isn't for
    // two stays with the opener, and the comparison with `own` below has it worn at once.
    const friend = pack.type === FOR_TWO ? friendOf(call, friendUserRoleId) : own
    let giveItemLogId = ''
    for (const { itemId, type, recipientType } of contentsOf(database, pack.id)) {
      const receiver = recipientType === FOR_FRIEND ? friend : own
      if (!decorationTypes.includes(type)) {
        addToBag(database, receiver.userId, itemId, 1, pack.name)
        continue
      }
      bindItem(database, receiver.id, itemId, receiver.name)
      if (receiver === own) wearItem(database, own.id, itemId)
      else {
        // The friend's part is bound but not put on; this row carries the letter that goes with
        // it.
        giveItemLogId = recordId()
        database.insert('itemGives', {
          id: giveItemLogId,
          userRoleIdFrom: own.id,
          userRoleIdTo: friend.id,
          itemId,
          blessings: letterIn(blessings),
          createdAt: Date.now(),
          isBound: true,
        })
      }
    }
    return giveItemLogId
  },
})
