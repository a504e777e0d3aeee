import { computed, ref, shallowRef, watch } from 'vue'
import type { Reply } from '@/api/operation'
import { quietly } from '@/api/quietly'
import { session } from '@/api/session'
import type { AppEvents } from '@/base/app-events'
import { ResultCode } from '@/base/enums'
import { network } from '@/host/app'
import { isFault } from './use-action'
import { keepFresh } from './keep-fresh'

interface Options {
  /** What else than time may change it. */
  renewOn?: readonly (keyof AppEvents)[]
  /** Read until it has come, and then left alone: what a form begins with, or what hardly ever changes. */
  once?: boolean
}

export type PageRecord<Data> = ReturnType<typeof useRecord<Data>>

/** Refusals that another try won't change. */
const FINAL: number[] = [
  ResultCode.FAIL,
  ResultCode.REFUSED,
  ResultCode.NO_AUTHC,
  ResultCode.NO_SUPPORT_VISIT,
  ResultCode.ALREADY_SETTLED,
]
export const isFinalRefusal = (failure: unknown) => FINAL.includes((failure as Partial<Reply>).code!)
const GONE = '内容已经不在了'

/**
 * In set-up: what a page is about. It is read at once, and again whenever it may be outdated, without a word; a
 * `record-view` shows how it stands. `read` asks for all of it before its first `await`, and answers nothing when there is
 * no such thing any more.
 */
export function useRecord<Data>(read: () => Promise<Data | null | undefined>, { renewOn, once }: Options = {}) {
  const shown = shallowRef<Data>()
  /** Why there is nothing to show for good, in words for the user. */
  const refusal = ref('')
  const failure = ref<'offline' | 'failed'>()
  /** Readings are numbered: an answer counts unless that of a later one has come, or the page has changed it meanwhile. */
  let asked = 0
  let settled = 0

  function settle(reading: number, data: Data | undefined, why = '') {
    settled = reading
    shown.value = data
    refusal.value = why
    failure.value = undefined
  }

  async function renew() {
    const mine = ++asked
    const reader = session.userId()
    const isLate = () => mine <= settled || reader !== session.userId()
    try {
      const data = (await quietly(read)) ?? undefined
      if (!isLate()) settle(mine, data, data === undefined ? GONE : '')
    } catch (error) {
      if (isFault(error)) reportError(error)
      if (isLate()) return
      if (isFinalRefusal(error)) settle(mine, undefined, (error as Reply).message || GONE)
      else if (mine === asked) failure.value = network.isConnected ? 'failed' : 'offline'
    }
  }

  function reload() {
    failure.value = undefined
    return renew()
  }

  void renew()
  keepFresh(() => (once && shown.value !== undefined) || renew(), renewOn)
  watch([session.userId, session.roleId], ([userId], [before]) => {
    if (userId !== before) settle(asked, undefined)
    else if (once) return
    if (userId) void reload()
  })

  const state = computed(() => {
    if (shown.value !== undefined) return 'loaded'
    return refusal.value ? 'gone' : (failure.value ?? 'loading')
  })

  return {
    /** What the page sets by itself, as after a tap, stands until it is read anew. */
    data: computed({ get: () => shown.value, set: data => settle(asked, data) }),
    refusal,
    state,
    /**
     * For pages that show what they know before the record comes: true when it won't, and a `record-view` has to tell
     * why.
     */
    isMissing: computed(() => state.value !== 'loaded' && state.value !== 'loading'),
    /** For a tap, and for what the page has changed by itself. */
    reload,
  }
}
