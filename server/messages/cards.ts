import { CustomMessageType as Kind, RedPacketType } from '@/base/enums'
import { messageKinds, type ExtraOf } from '@/messages/kinds'
import { toldBy, type Application } from '../apprenticeship/applications'
import { text } from '../arguments'
import { offerCard, releaseCard, requestToTell, starCard } from '../bonds/message-cards'
import { collections } from '../collections/collections'
import type { Database } from '../database'
import { Refusal } from '../handler'
import { selectGroups } from '../groups/groups'
import { itemRecord, type GiftRow, type ItemRow } from '../items/items'
import type { Sending } from '../messaging/back-end'
import { tellersOf } from '../messaging/kinds'
import { posts } from '../posts/posts'
import { visiblePost } from '../posts/detail'
import { redPacket } from '../red-packets/red-packets'
import { userRoleRow } from '../roles/user-roles'

// Cards as the tables have them: what their senders say of a gift, a role or a post counts for nothing.

/** Answers the fields that the kind leaves to the service, or nothing when there is no such thing for this receiver. */
type Card<K extends Kind> = (
  sent: Partial<ExtraOf<K>>,
  sending: Sending,
  database: Database,
) => Partial<ExtraOf<K>> | undefined

interface Given extends GiftRow {
  userRoleIdTo: string
  giftCount: number
  animationName: string
}

/** Paid for, handed over, and told by this message alone. */
const gift: Card<typeof Kind.GIFT_MESSAGE> = ({ giftLogId }, { ID, role, receiver, inGroup }, database) => {
  const id = text(giftLogId)
  const given = database.one<Given>(
    `select gifts.*, userRoleIdTo, giftCount from giftLogs join gifts on gifts.id = giftId
     where giftLogs.id = ? and userRoleIdFrom = ? and ifnull(messageId, ?3) = ?3`,
    ...[id, role, ID],
  )
  const to = given && userRoleRow(database, given.userRoleIdTo)
  if (!to || (!inGroup && to.id !== receiver)) return undefined
  database.run('update giftLogs set messageId = ? where id = ?', ID, id)
  const from = userRoleRow(database, role)!
  const { id: giftId, giftName, icon, descr, currencyType, currencyValue, friendship, animationName } = given
  return {
    gift: { id: giftId, giftName, icon, descr, currencyType, currencyValue, friendship, animationName },
    count: given.giftCount,
    ...(inGroup && {
      ...{ fromRoleName: from.name, formRolePid: from.pid },
      ...{ toRoleName: to.name, toRolePid: to.pid, informUserId: to.userId },
    }),
  }
}

/** The colour of the box that something to wear comes in, by its rarity. */
const boxes: Record<number, string> = { 1: 'green', 2: 'blue', 3: 'purple', 4: 'orange', 5: 'orange' }

const appearance: Card<typeof Kind.APPEARANCE_GIFT_MESSAGE> = ({ giveItemLogId }, { role, receiver }, database) => {
  const give = database.one<{ itemId: string; createdAt: number; claimedAt: number | null }>(
    'select * from itemGives where id = ? and userRoleIdFrom = ? and userRoleIdTo = ?',
    ...[text(giveItemLogId), role, receiver],
  )
  const item = give && database.one<ItemRow>('select * from items where id = ?', give.itemId)
  if (!item) return undefined
  // What came out of a festive pack is its receiver's at once, and lies in a box of its own.
  const isOfPack = give.claimedAt === give.createdAt
  const giftInfo = { ...itemRecord(item), giveQuality: isOfPack ? 'purple' : boxes[item.rarity] }
  return { giftInfo, ...(give.claimedAt && { isClaimed: true }) }
}

const packet: Card<typeof Kind.RED_PACKET> = ({ redPacketId }, { role, receiver, to, inGroup }, database) => {
  const { id, userRoleId, toUserRoleId, groupId, bless, subType } = redPacket(database, text(redPacketId))
  const isHere = inGroup ? groupId === to : !groupId && toUserRoleId === receiver
  if (userRoleId !== role || !isHere) return undefined
  const only = subType === RedPacketType.GROUP_EXCLUSIVE && userRoleRow(database, toUserRoleId)
  return {
    redPacketId: id,
    bless,
    ...(only && {
      isExclusive: true,
      designatedUserRoleId: only.id,
      designatedUserId: only.userId,
      designatedUserRoleName: only.name,
      designatedUserRoleAvatar: only.roleHeadIcon,
      designatedUserPid: only.pid,
    }),
  }
}

/** What a card has room for. */
const BEGINNING = 100

const post: Card<typeof Kind.POST_MESSAGE> = ({ id }, { userID, role }, database) => {
  const known = visiblePost(database, { userId: userID, roleId: role }, id)
  const { content, video, videoImg, imgs, userRole } = posts(database, role, 'where id = ?', known.id)[0]!
  const { roleHeadIcon, roleName } = userRole
  return {
    id: known.id,
    content: content.slice(0, BEGINNING),
    video,
    videoImg,
    imgs,
    userRole: { roleHeadIcon, roleName },
  }
}

const contact: Card<typeof Kind.RECOMMEND_CONTACT_CARD> = ({ userRoleId, groupId }, _, database) => {
  if (text(groupId)) {
    const [group] = selectGroups(database, 'id = ?', text(groupId))
    const { id, groupName, groupDesc: groupIntroduction, groupHead: groupAvatar } = group ?? {}
    return id ? { groupId: id, groupName, groupIntroduction, groupAvatar } : undefined
  }
  const role = userRoleRow(database, text(userRoleId))
  if (!role || role.isHide) return undefined
  return { userRoleId: role.id, userRoleName: role.name, pid: role.pid, userHeadIcon: role.roleHeadIcon }
}

const house: Card<typeof Kind.HOUSE_INVITE_VISIT> = ({ inviteId }, { role, receiver }, database) =>
  database.one<{ userHouseId: string }>(
    'select userHouseId from houseInvites where id = ? and userRoleId = ? and guestRoleId = ?',
    ...[text(inviteId), role, receiver],
  )

const game: Card<typeof Kind.GAME_NSWC_MESSAGE> = ({ gameGroupId }, { role, receiver }, database) => {
  const found = database.one<{ status: ExtraOf<typeof Kind.GAME_NSWC_MESSAGE>['gameStatus'] }>(
    'select status from games where id = ? and inviter = ? and invitee = ?',
    ...[text(gameGroupId), role, receiver],
  )
  return found && { gameStatus: found.status, fromUserRoleId: role, toUserRoleId: receiver }
}

const collection: Card<typeof Kind.COLLECTION_INVITE_EDITOR> = ({ applyId }, { role, receiver }, database) => {
  const invitation = database.one<{ id: string; postListId: string }>(
    `select coAuthors.* from coAuthors join postLists on postLists.id = postListId
     where coAuthors.id = ? and postLists.userRoleId = ? and coAuthors.userRoleId = ?`,
    ...[text(applyId), role, receiver],
  )
  if (!invitation) return undefined
  const [found] = collections(database, 'where postLists.id = ?', invitation.postListId)
  const { id: postListId, coverImage: collectionImage, createUserRoleId: creatorRoleId } = found!
  return { cardItem: { ...found, postListId, applyId: invitation.id, collectionImage, creatorRoleId } }
}

const bondOffer: Card<typeof Kind.RELATIONSHIP_CARD_APPLY> = ({ bondApplyId }, sending, database) => {
  const told = requestToTell(database, 'bind', bondApplyId, sending)
  return told && offerCard(database, told)
}

const bondRelease: Card<typeof Kind.RELATIONSHIP_CARD_CANCEL> = ({ bondApplyId }, sending, database) => {
  const told = requestToTell(database, 'release', bondApplyId, sending)
  return told && releaseCard(database, told)
}

const bondStar: Card<typeof Kind.RELATIONSHIP_CARD_UPGRADE> = ({ bondRelationId }, { role, receiver }, database) =>
  starCard(database, text(bondRelationId), role, receiver)

const apprenticeship: Card<typeof Kind.APPRENTICE_CARD_APPLY> = (
  { apprenticeApplyId },
  { ID, role, receiver },
  database,
) => {
  const application = database.one<Application>(
    `update apprenticeApplications set messageId = ?
     where id = ? and discipleId = ? and masterId = ? and ifnull(messageId, ?1) = ?1 returning *`,
    ...[ID, text(apprenticeApplyId), role, receiver],
  )
  const item = application && database.one<ItemRow>('select * from items where id = ?', application.itemId)
  if (!item) return undefined
  const [disciple, master] = [userRoleRow(database, role)!, userRoleRow(database, receiver)!]
  return {
    ...toldBy(application),
    declaration: application.declaration,
    cardItem: {
      ...itemRecord(item),
      ...{ userRoleId: role, roleName: disciple.name, roleHeadIcon: disciple.roleHeadIcon, pid: disciple.pid },
      ...{ receiveUserRoleId: receiver, receiveRoleName: master.name, receivePid: master.pid },
      ...{ receiveRoleHeadIcon: master.roleHeadIcon, receiveUserId: master.userId },
    },
  }
}

const cards: { [K in Kind]?: Card<K> } = {
  [Kind.GIFT_MESSAGE]: gift,
  [Kind.APPEARANCE_GIFT_MESSAGE]: appearance,
  [Kind.RED_PACKET]: packet,
  [Kind.RED_PACKET_CUSTOM]: packet,
  [Kind.POST_MESSAGE]: post,
  [Kind.RECOMMEND_CONTACT_CARD]: contact,
  [Kind.HOUSE_INVITE_VISIT]: house,
  [Kind.GAME_NSWC_MESSAGE]: game,
  [Kind.RELATIONSHIP_CARD_APPLY]: bondOffer,
  [Kind.RELATIONSHIP_CARD_CANCEL]: bondRelease,
  [Kind.RELATIONSHIP_CARD_UPGRADE]: bondStar,
  [Kind.APPRENTICE_CARD_APPLY]: apprenticeship,
  [Kind.COLLECTION_INVITE_EDITOR]: collection,
}

const untold = Object.keys(messageKinds).filter(
  number => tellersOf(Number(number)).isCard && !Object.hasOwn(cards, number),
)
if (untold.length) throw new Error(`server/messages/cards.ts has to tell what messages of the kinds ${untold} carry`)

/** What the service tells of a card; nothing where the sender has made it up. */
export function cardOf(database: Database, kind: number, sent: object, sending: Sending): object | undefined {
  const card = cards[kind as Kind] as Card<Kind>
  try {
    return card(sent, sending, database)
  } catch (error) {
    if (error instanceof Refusal) return undefined
    throw error
  }
}
