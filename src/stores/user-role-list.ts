import { defineStore } from 'pinia'
import { ref } from 'vue'
import { userApi } from '@/api'
import { singleFlight } from '@/base/single-flight'
import './pinia'

/** The ids of all roles of the signed-in account: they tell its own messages from those of others. */
export const useUserRoleListStore = defineStore('userRoleList', () => {
  const userRoleIds = ref<string[]>([])
  const loaded = ref(false)
  /** Goes up at each sign-out, so that a late answer never fills the next account's list. */
  let signIn = 0

  async function readRoleIds() {
    const mine = signIn
    const { data } = await userApi.queryUserRoleIds()
    if (!Array.isArray(data)) throw new TypeError('queryUserRoleIds 返回的 data 必须是数组')
    if (mine !== signIn) return data as string[]
    userRoleIds.value = data
    loaded.value = true
    return userRoleIds.value
  }

  return {
    userRoleIds,
    loaded,
    /** `isNew`: also when they are known, since there may be others by now. */
    loadUserRoleIds: async ({ isNew = false } = {}) =>
      loaded.value && !isNew ? userRoleIds.value : singleFlight(`userRoleIds/${signIn}`, readRoleIds),
    resetUserRoleIds() {
      signIn++
      userRoleIds.value = []
      loaded.value = false
    },
    addUserRoleId(id: string) {
      if (id && loaded.value && !userRoleIds.value.includes(id)) userRoleIds.value.unshift(id)
    },
  }
})
