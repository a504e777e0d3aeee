import type { SentRequest } from '@/api/records/friend'
import { pages } from '@/host/pages'

/** A request that one of the own roles has sent, as long as it has no answer. */
export const openWaiting = ({ userRoleIdA, userRoleIdB, addSource, addWording }: SentRequest) =>
  pages.open('pages/kuolie/kuolie-add-friend', {
    id: userRoleIdB,
    meRoleId: userRoleIdA,
    addSource,
    verifyStatus: 2,
    addWording: `我：${addWording}`,
  })
