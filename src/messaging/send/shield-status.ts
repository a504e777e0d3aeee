import { shieldApi } from '@/api'
import { session } from '@/api/session'
import { ShieldStatus } from '@/base/enums'
import { genR2RSid } from '@/base/ids'
import { teenRefusals } from '@/base/teen-mode'
import { toast } from '@/host/notices'
import { useUserStore } from '@/stores/user'

interface Pair {
  targetUserRoleId?: string
  /** The current role when it is missing or empty. */
  sourceUserRoleId?: string
}

interface Interception extends Pair {
  /** What the user was about to do: "添加好友". */
  action?: string
  shieldedByMeMessage?: string
  shieldedByPeerMessage?: string
  /** It ends something between the two: teens may do that with strangers, too. */
  isParting?: boolean
}

const { NONE, BY_ME, BY_PEER, MUTUAL } = ShieldStatus

const sourceOf = ({ sourceUserRoleId }: Pair) => sourceUserRoleId || session.roleId()

function isShieldedByMe(pair: Pair) {
  const sids = useUserStore().blackList.sids
  return Boolean(pair.targetUserRoleId) && sids.includes(genR2RSid([sourceOf(pair), pair.targetUserRoleId]))
}

async function getShieldStatus(pair: Pair): Promise<number> {
  const { targetUserRoleId } = pair
  const userRoleId = sourceOf(pair)
  if (!targetUserRoleId || !userRoleId) return NONE
  const { data } = await shieldApi.getShieldStatus({ userRoleId, targetUserRoleId })
  return Number(data) || NONE
}

/** What is known on the device needs no request. */
const currentStatus = async (pair: Pair) => (isShieldedByMe(pair) ? BY_ME : getShieldStatus(pair))

const isByMe = (status: number) => status === BY_ME || status === MUTUAL
const isByPeer = (status: number) => status === BY_PEER || status === MUTUAL

/** True, after a word to the user, when one of the two roles can't reach the other: the caller then stops. */
async function interceptShieldedUser({
  action,
  shieldedByMeMessage,
  shieldedByPeerMessage,
  isParting,
  ...pair
}: Interception): Promise<boolean> {
  const { targetUserRoleId } = pair
  if (targetUserRoleId && !isParting && useUserStore().isClosedToTeen(genR2RSid([sourceOf(pair), targetUserRoleId]))) {
    toast(teenRefusals.strangers)
    return true
  }
  const ending = action ? `，无法${action}` : ''
  const status = await currentStatus(pair)
  if (isByMe(status)) toast(shieldedByMeMessage ?? `对方已被你屏蔽${ending}`)
  else if (isByPeer(status)) toast(shieldedByPeerMessage ?? `你已被对方屏蔽${ending}`)
  return status !== NONE
}

/** Whether two roles have blocked each other. A failed request rejects. */
export const useShieldStatus = () => ({
  isShieldedByMe,
  getShieldStatus,
  isShieldedByMeAsync: async (pair: Pair) => isByMe(await currentStatus(pair)),
  isShieldedByPeer: async (pair: Pair) => isByPeer(await getShieldStatus(pair)),
  interceptShieldedUser,
})
