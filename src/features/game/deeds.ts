import { wordGameRows } from '@/api/operations/word-game'
import { sendGameInviteMessage } from '@/messages/kinds/invitations/send'
import { createDeed, letter } from '@/messaging/deeds/deed'
import type { SendContext } from '@/messaging/send/context'
import type { RoleRef } from '@/messages/roles'

type Told = SendContext & { fromRole: RoleRef; toRole: RoleRef; roleType?: number }

export const inviteToGame = createDeed('game', wordGameRows.createGameGroup, ({ groupId }, { to }: { to: Told }) =>
  letter(sendGameInviteMessage, { ...to, gameGroupId: groupId }),
)
