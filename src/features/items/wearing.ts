import { userApi } from '@/api'
import { ItemType } from '@/base/enums'
import { checkRatingTrigger } from '@/core/rating-timer'
import { refreshBagRedDots } from '@/core/unread-summary'
import { events } from '@/host/events'
import { useUserStore } from '@/stores/user'
import type { Thing } from './item-rules'

/** A moment to ask for a rating. */
const RATING_MOMENT = 8

/** A role has put something on, or has nothing of that type on any more: whatever shows the role follows. */
export function showWorn(userRoleId: string, type: number, item?: Thing) {
  const looks = type === ItemType.AVATAR_FRAME ? item?.imageUrl : item?.resourceCall
  useUserStore().updateAvatarFrameCache(userRoleId, type, looks)
  events.emit('ROLE_DRESSED', userRoleId)
}

/** Takes one out of the bag and gives it to one of the user's roles, for good. What can be worn is on at once. */
export async function bindItem(item: Thing, userRoleId: string) {
  const type = Number(item.type)
  const myId = useUserStore().userRole.id
  if (type === ItemType.HOUSE_FURNITURE) {
    await userApi.bindHouseProp({ myUserRoleId: myId, targetUserRoleId: userRoleId, propId: item.itemId })
  } else {
    await userApi.useItem({ type, userRoleIdFrom: myId, userRoleId, shopItemId: item.itemId })
    showWorn(userRoleId, type, item)
    void checkRatingTrigger(RATING_MOMENT)
  }
  void refreshBagRedDots()
}
