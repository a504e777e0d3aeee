import { computed, ref, watch } from 'vue'
import { paymentApi } from '@/api'
import type { Reply } from '@/api/operation'
import { isAnswer } from '@/api/request-once'
import { isIdCardNumber, keepIdCardNumber, keepLegalName } from '@/base/id-card'

/** The back end's own words, where it has refused. */
const refusalOf = (failure: unknown) =>
  isAnswer(failure) ? (failure as Reply).message || '认证失败，请检查身份信息' : '认证失败，请稍后重试'

/** The legal name and the number of the identity card, as they are typed and sent. */
export function useRealNameForm(realName = '', idCard = '') {
  const name = ref(realName)
  const number = ref(idCard)
  const error = ref('')
  watch(name, typed => (name.value = keepLegalName(typed)))
  watch(number, typed => (number.value = keepIdCardNumber(typed)))

  return {
    name,
    number,
    error,
    isComplete: computed(() => Boolean(name.value) && isIdCardNumber(number.value)),
    /** Answers whether the back end has taken it; else `error` says why not. */
    async submit() {
      error.value = ''
      try {
        await paymentApi.submitRealName({ realName: name.value, idCardNo: number.value })
        return true
      } catch (failure) {
        error.value = refusalOf(failure)
        return false
      }
    },
  }
}
