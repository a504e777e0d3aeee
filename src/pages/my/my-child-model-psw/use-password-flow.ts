import { computed, ref } from 'vue'
import { userApi } from '@/api'
import { isAnswer } from '@/api/request-once'
import { timeout } from '@/base/timing'
import { useRecord } from '@/components/controls/use-record'
import { noteTeenMode, readTeenMode } from '@/core/teen-mode'
import { toast } from '@/host/notices'
import { page } from '@/host/pages'

/** In seconds: the user reads what has happened. */
const READ_WITHIN = 0.5

/**
 * The way through the password of the teen mode: who has one says it first, then it ends or begins the mode, or a new one
 * takes its place. The back end alone knows whether there is one.
 */
export function usePasswordFlow() {
  const own = page('pages/my/my-child-model-psw')
  const isChange = own.query.title === '修改密码'
  const record = useRecord(readTeenMode, { once: true })
  const state = record.data
  const verified = ref('')
  const chosen = ref('')

  const step = computed(() => {
    if (!state.value) return undefined
    if (state.value.isSetPassword && !verified.value) return 'verify'
    return chosen.value ? 'confirm' : 'choose'
  })

  async function turn(adolescentPassword: string) {
    const adolescentStatus = state.value!.adolescentStatus === 1 ? 0 : 1
    await userApi.setChildModelState({ adolescentStatus, adolescentPassword })
    noteTeenMode({ adolescentStatus })
    toast(`青少年模式${adolescentStatus ? '已开启' : '已关闭'}`)
    await timeout(READ_WITHIN)
    await own.switchTab('pages/my/my-home')
  }

  async function verify(password: string) {
    const { data: isRight } = await userApi.verifydChildPsw({ adolescentPassword: password })
    if (!isRight) return toast('密码错误，请重新输入')
    if (isChange) verified.value = password
    else await turn(password)
  }

  function choose(password: string) {
    if (password === verified.value) toast('新密码不能与旧密码相同')
    else chosen.value = password
  }

  async function confirm(password: string) {
    if (password !== chosen.value) return toast('两次密码输入不一致')
    try {
      await userApi.setChildPsw({ adolescentPassword: password, oldPassword: verified.value })
    } catch (failure) {
      // Refused: the old one has changed since it was asked for.
      if (isAnswer(failure)) await own.back()
      throw failure
    }
    noteTeenMode({ isSetPassword: true })
    if (!isChange) return turn(password)
    toast('修改密码成功')
    await timeout(READ_WITHIN)
    await own.back()
  }

  return { title: own.query.title, isChange, step, record, verify, choose, confirm }
}
