import type { FriendRelation } from '@/api/records/friend'
import type { Item } from '@/api/records/item'
import { pages } from '@/host/pages'

/** Without one the user chooses from the bag. */
const isCard = (card: Partial<Item>): card is Item => Boolean(card.itemId)

/** Leads on to the application for a bond with these friends, in the order of their places. */
export function applyForBond(friends: FriendRelation[], card: Partial<Item>) {
  const [first] = friends
  if (!first) return
  void pages.open('pages/relationship/relationship-apply', {
    carditem: isCard(card) ? card : undefined,
    fromroleid: first.userRoleIdA,
    fromrolename: first.roleNameA,
    frompid: first.pidA,
    fromroleicon: first.roleHeadIconA,
    toroleid: first.userRoleIdB,
    torolename: first.roleNameB,
    topid: first.pidB,
    toroleicon: first.roleHeadIconB,
    touserid: first.userIdB,
    selectedFriends: friends.map(friend => ({
      userRoleId: friend.userRoleIdB,
      roleName: friend.roleNameB,
      pid: friend.pidB,
      roleHeadIcon: friend.roleHeadIconB,
      userId: friend.userIdB,
    })),
  })
}
