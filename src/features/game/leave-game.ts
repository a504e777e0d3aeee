import type { gameApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import { network } from '@/host/app'
import { useChatStore } from '@/stores/chat'

type Leave = (typeof gameApi)['cancelNSWCGame' | 'leaveNSWCGame']

/** The other one waits, so it is told again when there is a network, unless the user has come back to the game. */
export function leaveGame(leave: Leave, ids: Parameters<Leave>[0] & { groupId: string }) {
  const tell = () =>
    leave(ids).then(
      () => stop(),
      failure => isAnswer(failure) && stop(),
    )
  const isBack = () => useChatStore().isCurrentGameGroupMessage(ids.groupId)
  const stop = network.onChange(({ isConnected }) => isConnected && !isBack() && void tell())
  void tell()
}
