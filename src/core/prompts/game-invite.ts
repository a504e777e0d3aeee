import { GameBusinessType } from '@/base/enums'
import { sameId } from '@/base/ids'
import { events } from '@/host/events'
import { promptOn } from './prompt'

export const GAME_PAGE = 'pages/game/yousay-iguess'
const ANSWER_WITHIN = 10

/** Somebody wants to play. Nobody is called away from a game that runs. */
export const gameInvite = promptOn('RECEIVE_GAME_INVITE', invite => ({ invite }), {
  waits: true,
  seconds: ANSWER_WITHIN,
  fits: route => route !== GAME_PAGE,
})

events.on('TIM_GAME_MESSAGE_NSWC', ({ customMsgBusinessType, meta }) => {
  const group = gameInvite.state.content?.invite.extraData.gameGroupId
  const isDissolved = Number(customMsgBusinessType) === GameBusinessType.DISSOLVE_GROUP
  if (isDissolved && group && sameId(meta.groupId, group)) gameInvite.end()
})
