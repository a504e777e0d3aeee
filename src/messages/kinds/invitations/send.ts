import { CustomMessageType as Kind, FromRoleType, GameStatus } from '@/base/enums'
import type { RoleRef } from '@/messages/roles'
import { card, custom, push, withExtra } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { CollectionInviteExtra, HouseInviteExtra } from '.'

export const sendCollectionInviteMessage = createSender<
  Pick<CollectionInviteExtra, 'applyId'> & Partial<Pick<CollectionInviteExtra, 'cardItem'>>
>(({ applyId, cardItem = {} }) =>
  card(Kind.COLLECTION_INVITE_EDITOR, 'collection_invite', '[合集共创邀请]', { applyId, cardItem }, '[合集共创邀请]'),
)

export const sendHouseInviteMessage = createSender<{ invite: HouseInviteExtra }>(({ invite }) =>
  card(Kind.HOUSE_INVITE_VISIT, 'house_invite', '[房屋访问邀请]', invite, '[房屋访问邀请]'),
)

export const sendGameInviteMessage = createSender<{
  gameGroupId: string
  fromRole: RoleRef
  toRole: RoleRef
}>(({ gameGroupId, fromRole, toRole }) => ({
  ...custom('game_nswc_invite'),
  ...withExtra(Kind.GAME_NSWC_MESSAGE, {
    gameGroupId,
    gameStatus: GameStatus.WAIT_ACCEPT,
    fromUserRoleId: fromRole.userRoleId,
    toUserRoleId: toRole.userRoleId,
  }),
  roleType: FromRoleType.SKIN_OFF,
  push: push('[游戏邀请] 邀请你一起玩你说我猜'),
}))
