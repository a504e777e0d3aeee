import type { gameApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import { network } from '@/host/app'

type Leave = (typeof gameApi)['cancelNSWCGame' | 'leaveNSWCGame']

/** The other one waits, so it is told again when there is a network. */
export function leaveGame(leave: Leave, ids: Parameters<Leave>[0]) {
  const tell = () =>
    leave(ids).then(
      () => stop(),
      failure => isAnswer(failure) && stop(),
    )
  const stop = network.onChange(({ isConnected }) => isConnected && void tell())
  void tell()
}
