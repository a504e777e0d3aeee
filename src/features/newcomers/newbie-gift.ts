import { userApi } from '@/api'
import { globalData } from '@/base/global-data'
import { useUserMarks } from '@/stores/user-marks'
import { useUserStore } from '@/stores/user'
import { newbieGift } from './dialogs'

/** The account that has its gift, as far as this run of the app knows. */
let receiver = ''
let isOffering = false

/** A new account finds a parcel on the planet home, once it plays its first role. */
export async function offerNewbieGift() {
  const { user } = useUserStore()
  const { id, newBieSwitch, isVisit } = user
  if (isOffering || !id || newBieSwitch !== 1 || isVisit || globalData.isNewUser || receiver === id) return
  isOffering = true
  try {
    const { data } = await userApi.queryNewbieReward()
    if (user.id !== id) return
    if (!data.receivedReward) {
      void newbieGift.raise({ reward: data.rewardConfig })
      // What was refused is offered again at the next visit.
      await userApi.grantReward()
    }
    receiver = id
    useUserMarks().setUserTaskBeginnerMark(false)
  } finally {
    isOffering = false
  }
}
