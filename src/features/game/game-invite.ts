import { GameBusinessType, GameStatus } from '@/base/enums'
import { sameId } from '@/base/ids'
import { readExtra } from '@/base/read-extra'
import { events } from '@/host/events'
import { noteCard } from '@/messaging/card-states'
import { GAME_PAGE } from '@/core/routes'
import { acceptGameInvite, refuseGameInvite, type InviteIds } from './answer-game-invite'
import { createPrompt } from '@/core/prompts/prompt'

/** Somebody wants to play a round; the message that asked is named by `messageId`. */
export interface GameInvite {
  title?: string
  roleName?: string
  pid?: string
  avatar?: string
  avatarFrame?: string
  toRoleName?: string
  toPid?: string
  extraData?: InviteIds
}

type Action = 'accept' | 'reject' | 'close' | 'timeout'

const ANSWER_WITHIN = 10

/** Nobody is called away from a game that runs. */
export const gameInvite = createPrompt<GameInvite, Action>({
  waits: true,
  seconds: ANSWER_WITHIN,
  fits: route => route !== GAME_PAGE,
})

/** The first answer counts, however often a finger taps while the card leaves. */
async function answer(action: Action, tell: (ids?: InviteIds) => Promise<void>) {
  const { isOpen, content } = gameInvite.state
  if (!isOpen) return
  gameInvite.end(action)
  await tell(content!.extraData)
}

const invites = {
  /** Resolves with what the user has made of it. A newer invitation closes it. */
  async showGameInvite(invite: GameInvite) {
    gameInvite.end('close')
    const action = (await gameInvite.raise(invite)) ?? 'timeout'
    return { action, extraData: invite.extraData }
  },
  onAcceptInvite: () => answer('accept', acceptGameInvite),
  onRejectInvite: () => answer('reject', refuseGameInvite),
  /** Tells nobody. */
  onCloseInvite: () => gameInvite.end('close'),
}

/** The invitation to a game that the page in front shows, or the next one will. */
export const useGameInvite = () => invites

events.on('TIM_GAME_MESSAGE_NSWC', ({ customMsgBusinessType, meta }) => {
  const hasBegun = Number(customMsgBusinessType) === GameBusinessType.PULL_INTO_GROUP
  const gameStatus = hasBegun ? GameStatus.IN_PROGRESS : Number(readExtra(meta.extra).gameStatus)
  // What isn't kept now is told again when the card is tapped.
  if (gameStatus) noteCard('game', String(meta.groupId), { gameStatus }).catch(() => {})
  const group = gameInvite.state.content?.extraData?.gameGroupId
  const isDissolved = Number(customMsgBusinessType) === GameBusinessType.DISSOLVE_GROUP
  if ((hasBegun || isDissolved) && group && sameId(meta.groupId, group)) gameInvite.end('close')
})
