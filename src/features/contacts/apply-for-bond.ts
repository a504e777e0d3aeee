import type { FriendRelation } from '@/api/records/friend'
import type { Item } from '@/api/records/item'
import { openBondApplication, type Asked } from '@/core/open-application'
import type { Ways } from '@/host/pages'

const isCard = (card: Partial<Item>): card is Item => Boolean(card.itemId)

const peerOf = (friend: FriendRelation): Asked => ({
  userRoleId: friend.userRoleIdB,
  roleName: friend.roleNameB,
  pid: friend.pidB,
  roleHeadIcon: friend.roleHeadIconB,
  userId: friend.userIdB,
})

/** Leads on to the application for a bond with these friends, in the order of their places. */
export function applyForBond([first, ...others]: FriendRelation[], card: Partial<Item>, own?: Ways) {
  if (!first) return
  const { userRoleIdA: id, roleNameA: roleName, pidA: pid, roleHeadIconA: roleHeadIcon } = first
  const friends: [Asked, ...Asked[]] = [peerOf(first), ...others.map(peerOf)]
  void openBondApplication({ id, roleName, pid, roleHeadIcon }, friends, { card: isCard(card) ? card : undefined, own })
}
