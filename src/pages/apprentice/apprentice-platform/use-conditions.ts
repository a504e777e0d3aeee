import { ref, shallowRef } from 'vue'
import { userApi } from '@/api'
import type { ApprenticeConditions } from '@/api/records/apprenticeship'

/** In set-up: tells what a role lacks to become a master or a disciple. */
export function useConditions() {
  const isOpen = ref(false)
  const shown = shallowRef<ApprenticeConditions>({ canApply: true, message: '', conditions: [] })

  /** False, after the dialog has told why, when it may not. */
  function allows(verdict: ApprenticeConditions | null, refusal: string) {
    if (!verdict || verdict.canApply) return true
    shown.value = { ...verdict, message: verdict.message || refusal }
    isOpen.value = true
    return false
  }

  return {
    isOpen,
    shown,
    allows,
    mayTeach: async (myUserRoleId: string) =>
      allows((await userApi.checkApprenticeMasterCondition({ myUserRoleId })).data, '你暂还不满足成为师父的条件~'),
  }
}
