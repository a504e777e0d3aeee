import { giftRows } from '@/api/operations/gifts'
import { CustomMessageType, GiveType } from '@/base/enums'
import { mayThank, thankMaster } from '../apprenticeship/gains'
import { text, whole } from '../arguments'
import { bondToGive, feedBond } from '../bonds/gifts'
import { takeFromBag } from '../items/bag'
import { checkNotShielded } from '../friends/shields'
import { answer, Refusal } from '../handler'
import { recordId } from '../ids'
import { countOf, pay } from '../payment/purse'
import { postToAnswer } from '../posts/detail'
import { userRoleRow } from '../roles/user-roles'
import { countBetween } from '../tasks/progress'

interface Gift {
  id: string
  giftName: string
  icon: string
  animationName: string
  currencyType: number
  currencyValue: number
  friendship: number
  marqueeStyleType: number | null
}

const FROM_BAG = 2
const plainOccasions: number[] = [GiveType.GIVE_FRIEND, GiveType.GIVE_POST, GiveType.GIVE_GROUP_GIFT]

export const gifts = answer(giftRows, {
  giveGift2025(args, call) {
    const { database, account, roleId, messaging } = call
    const giveType = whole(args.giveType)
    const giftCount = countOf(args.giftCount ?? 1)
    const gift = database.one<Gift>('select * from gifts where id = ?', text(args.giftId))
    const bond = giveType === GiveType.BOND_RELATION_GIFT && bondToGive(call, args.bondRelationId, args.userRoleIdTo)
    const receiver = userRoleRow(database, bond ? bond.receiverId : text(args.userRoleIdTo))
    if (!gift) throw new Refusal('该礼物已下架')
    if (!receiver || receiver.isHide) throw new Refusal('该角色已注销，无法赠送礼物')
    const isThanks = giveType === GiveType.MASTER_GIFT
    const isToOneself = receiver.id === roleId
    if (isToOneself && !isThanks) throw new Refusal('不能送礼物给自己')
    checkNotShielded(database, roleId, receiver.id, '送礼')
    const mayGive = isThanks ? mayThank(database, roleId, receiver.id) : bond || plainOccasions.includes(giveType)
    if (!mayGive) throw new Refusal('你们之间还没有这样的关系')

    const postId = giveType === GiveType.GIVE_POST ? postToAnswer(call, args.postId, '送礼').id : ''
    if (postId && !database.one('select 1 from posts where id = ? and userRoleId = ?', postId, receiver.id))
      throw new Refusal('该角色没有发布这条帖子')

    const giftLogId = recordId()
    const worth = gift.currencyValue * giftCount
    const told = database.transaction(() => {
      const fromBag = whole(args.tabType) === FROM_BAG
      if (fromBag && !takeFromBag(database, account.id, gift.id, giftCount, '赠送礼物'))
        throw new Refusal('背包里的礼物不够了')
      const left = pay(call, fromBag ? 0 : worth, gift.currencyType, `赠送${gift.giftName}`)
      if (isThanks) {
        const { giftName: name, icon: picture, friendship } = gift
        const thanks = { name, picture, count: giftCount, worth: friendship * giftCount }
        thankMaster(database, roleId, receiver.id, thanks)
      }
      // What masters add to their own worth is no gift that counts anywhere else.
      if (isToOneself) return left
      database.insert('giftLogs', {
        id: giftLogId,
        userRoleIdFrom: roleId,
        userRoleIdTo: receiver.id,
        giftId: gift.id,
        giftCount,
        giveType,
        postId,
        worth,
        createdAt: Date.now(),
      })
      countBetween(call, roleId, receiver.id, 'gift')
      if (postId) countBetween(call, roleId, receiver.id, 'postGift')
      if (bond) countBetween(call, roleId, receiver.id, 'bondGift')
      if (isThanks) countBetween(call, roleId, receiver.id, 'masterGift')
      return { ...left, ...(bond && feedBond(call, bond.bondId, giftLogId, gift.friendship, giftCount)) }
    })

    const online = messaging.online()
    const concerned = new Set([receiver.userId, ...(bond ? bond.userIds : [])])
    concerned.delete(account.id)
    for (const userID of online.filter(id => concerned.has(id)))
      messaging.pushNotice({ userID, customData: { imMsgZovType: CustomMessageType.GIFT_RECEIVED } })
    if (gift.marqueeStyleType && !isToOneself && account.adolescentStatus !== 1) {
      for (const userID of online) {
        messaging.pushNotice({
          userID,
          customData: { imMsgZovType: CustomMessageType.GLOBAL_MARQUEE, giftLogId, giftType: 0 },
        })
      }
    }
    return { giftLogId, animationName: gift.animationName, icon: gift.icon, ...told }
  },
})
