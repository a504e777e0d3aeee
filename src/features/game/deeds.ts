import { wordGameRows } from '@/api/operations/word-game'
import { GameStatus } from '@/base/enums'
import { toast } from '@/host/notices'
import { sendGameInviteMessage } from '@/messages/kinds/invitations/send'
import { createDeed, letter } from '@/messaging/deeds/deed'
import type { SendContext } from '@/messaging/send/context'
import type { RoleRef } from '@/messages/roles'

type Told = SendContext & { fromRole: RoleRef; toRole: RoleRef; roleType?: number }

/** Where the other one had asked first, this answers, and there is nothing left to ask. */
export const inviteToGame = createDeed(
  'game',
  wordGameRows.createGameGroup,
  ({ groupId, gameGroupFontStatus }, { to }: { to: Told }) =>
    gameGroupFontStatus === GameStatus.IN_PROGRESS
      ? []
      : letter(sendGameInviteMessage, { ...to, gameGroupId: groupId }),
  {
    done: ({ gameGroupFontStatus }) =>
      toast(gameGroupFontStatus === GameStatus.IN_PROGRESS ? '游戏已开始' : '游戏邀请已发送'),
  },
)
