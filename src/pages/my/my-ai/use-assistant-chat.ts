import { computed, onUnmounted, reactive, ref, watch } from 'vue'
import { userApi } from '@/api'
import { AnswerStatus, ServiceFrameType, type ServiceFrame } from '@/api/assistant-wire'
import type { AssistantEntry, AssistantQuota } from '@/api/records/assistant'
import type { Flag } from '@/api/records/common'
import { createPagedList } from '@/base/paged-list'
import { keepFresh } from '@/components/controls/keep-fresh'
import { useAction } from '@/components/controls/use-action'
import { assistantSocket, requestId } from '@/features/assistant/assistant-socket'
import { useUserStore } from '@/stores/user'

export interface Said extends Pick<AssistantEntry, 'role' | 'content' | 'requestId'> {
  isLike?: Flag
  isDislike?: Flag
  /** More of it is on its way. */
  isGrowing?: boolean
  /** The connection was lost before the question had arrived. */
  isLost?: boolean
  /** The assistant would not answer it. */
  isRefused?: boolean
}

const PAGE_SIZE = 20
/** In ms: by then the back end has counted a question. */
const COUNTED = 1000

export const Opinion = { LIKE: 1, DISLIKE: 2 } as const

export const isUsers = ({ role }: Pick<Said, 'role'>) => role === 'user'
export const keyOf = (entry: Pick<Said, 'role' | 'requestId'> & { id?: string }) =>
  `${entry.requestId || entry.id}/${isUsers(entry)}`

/** In set-up: the conversation with the assistant, as the back end keeps it and as it goes on here. */
export function useAssistantChat() {
  const { userRole } = useUserStore()
  const { state, ask, hold, onFrame } = assistantSocket

  const history = createPagedList<AssistantEntry>({
    idOf: keyOf,
    async load({ pageNum }) {
      const { data } = await userApi.getHistory({ pageNum, pageSize: PAGE_SIZE })
      return { dataList: data.dataList, hasMore: pageNum < (data.totalPage ?? 0) }
    },
  })
  keepFresh(() => history.failed.value && history.loadMore())
  /** Since the page was opened, until the history has it. */
  const fresh = ref<Said[]>([])
  const rows = computed<Said[]>(() => {
    const known = new Set(fresh.value.map(keyOf))
    return [...history.items.value.filter(entry => !known.has(keyOf(entry))).reverse(), ...fresh.value]
  })

  const quota = reactive<AssistantQuota>({
    enabled: 0,
    totalRounds: 0,
    usedRounds: 0,
    remainingRounds: 0,
    currentRoundProgress: 0,
    messagesInCurrentRound: 0,
  })
  const readQuota = () =>
    userApi.getQuota().then(
      ({ data }) => void Object.assign(quota, data),
      () => {}, // what is known will do
    )
  const isUsedUp = computed(() => quota.enabled === 1 && quota.remainingRounds <= 0)
  let counting: ReturnType<typeof setTimeout> | undefined

  /** Why there is no answer, in the service's words. */
  const refusal = ref('')

  function answerOf(id: string) {
    const known = fresh.value.find(entry => entry.requestId === id && !isUsers(entry))
    if (known) return known
    fresh.value = [...fresh.value, { role: 'ai', content: '', requestId: id }]
    return fresh.value.at(-1)!
  }

  function hear({ type, requestId: id, respMsg }: ServiceFrame) {
    refusal.value = ''
    if (type !== ServiceFrameType.ANSWER || !respMsg) return
    const { status, msg, statusDesc } = respMsg
    if (status === AnswerStatus.PIECE) {
      const answer = answerOf(id)
      answer.content += msg || ''
      answer.isGrowing = true
    }
    if (status === AnswerStatus.COMPLETE) answerOf(id).isGrowing = false
    if (![AnswerStatus.FAILED, AnswerStatus.USED_UP, AnswerStatus.REFUSED].includes(status)) return
    refusal.value = statusDesc
    const question = fresh.value.find(entry => entry.requestId === id && isUsers(entry))
    if (question) question.isRefused = true
  }

  /** What the lost connection has cut off stands whole in the history. What is not there has never arrived. */
  async function catchUp() {
    const before = new Set(fresh.value)
    if (!before.size || !(await history.renew())) return
    const known = new Set(history.items.value.map(keyOf))
    fresh.value = fresh.value.filter(entry => !before.has(entry) || !known.has(keyOf(entry)))
    for (const entry of fresh.value) if (before.has(entry) && isUsers(entry)) entry.isLost = !entry.isRefused
  }
  watch(
    () => state.isConnected,
    isConnected => {
      if (!isConnected) return
      void catchUp()
      void readQuota() // a question may have been counted unheard
    },
  )

  function send(id: string, text: string) {
    if (!ask(id, text, userRole.id)) return false
    clearTimeout(counting)
    counting = setTimeout(readQuota, COUNTED)
    return true
  }

  const { act } = useAction()
  const rate = (entry: Said, feedbackType: 1 | 2) =>
    act(async () => {
      const [own, other] =
        feedbackType === Opinion.LIKE ? (['isLike', 'isDislike'] as const) : (['isDislike', 'isLike'] as const)
      const isSet: Flag = entry[own] ? 0 : 1
      const reason = feedbackType === Opinion.DISLIKE ? '不满意' : ''
      await userApi.handleFeedback({ requestId: entry.requestId, feedbackType, reason, isSet })
      Object.assign(entry, { [own]: isSet, [other]: 0 })
    })

  const ends = [onFrame(hear), hold()]
  void history.loadMore()
  void readQuota()
  onUnmounted(() => {
    clearTimeout(counting)
    ends.forEach(end => end())
  })

  return {
    state,
    history,
    rows,
    quota,
    isUsedUp,
    refusal,
    rate,
    /** Answers whether the question is on its way. */
    say(text: string) {
      const id = requestId()
      if (!send(id, text)) return false
      refusal.value = ''
      fresh.value = [...fresh.value, { role: 'user', content: text, requestId: id }]
      return true
    },
    /** The service answers a question once, however often it comes. */
    sayAgain(entry: Said) {
      if (send(entry.requestId, entry.content)) entry.isLost = false
    },
  }
}
