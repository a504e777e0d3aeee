import { userApi } from '@/api'
import { globalData } from '@/base/global-data'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { cardOffer } from '@/features/role-card/prompts'
import { isWelcoming, newbieGift } from './dialogs'

/** The account that has its gift, as far as this run of the app knows. */
let receiver = ''

async function offerGift(id: string) {
  const { data } = await userApi.queryNewbieReward()
  if (useUserStore().user.id !== id) return
  if (!data.receivedReward) {
    // What was refused is offered again at the next visit.
    await userApi.grantReward()
    if (useUserStore().user.id !== id) return
    useUserMarks().setNewUserCompleteMark2(true)
    await newbieGift.raise({ reward: data.rewardConfig })
  }
  receiver = id
}

/** A new account finds a parcel on the planet home, once it plays its first role, and then makes a card for that role. */
export async function welcome() {
  const { user } = useUserStore()
  const { id, newBieSwitch, isVisit } = user
  if (isWelcoming.value || !id || isVisit) return
  isWelcoming.value = true
  try {
    if (newBieSwitch === 1 && !globalData.isNewUser && receiver !== id) await offerGift(id)
    const { getUserTaskBeginnerMark, setUserTaskBeginnerMark } = useUserMarks()
    if (user.id !== id || !getUserTaskBeginnerMark()) return
    const isDone = await cardOffer.raise({ isNewcomer: newBieSwitch === 1 })
    if (isDone) setUserTaskBeginnerMark(false)
  } finally {
    isWelcoming.value = false
  }
}
