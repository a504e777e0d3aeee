import { reactive } from 'vue'
import { chatApi, kuolieApi } from '@/api'
import type { MatchedRole } from '@/api/records/match'
import { genR2RSid } from '@/base/ids'
import { singleFlight } from '@/base/single-flight'
import { pages } from '@/host/pages'
import { roleRefOf } from '@/messages/roles'
import { useUserStore } from '@/stores/user'
import { useUserMarks } from '@/stores/user-marks'
import { createPrompt, whenInFront } from '@/core/prompts/prompt'
import { whenSignedOut } from '@/core/session'
import { refusalOf } from '@/core/teen-mode'

const matchPages = ['pages/chat/chat-home', 'pages/kuolie/kuolie-explore']

/** Another role that might suit; only pages on which the user looks for company show it. */
export const fateMatch = createPrompt<{ targetUserRole: MatchedRole; countdown?: number }>({
  turn: 'match',
  waits: true,
  fits: route => matchPages.includes(route),
})

/** Teens meet nobody, nor whom the back end had named before the mode began. */
const isClosed = () => Boolean(refusalOf('pages/kuolie/kuolie-match'))
whenInFront(() => isClosed() && fateMatch.end())

const matchObj = reactive({
  /** In seconds, as the next one; null until the back end has told them. */
  autoCloseSeconds: null as number | null,
  /** How long the chat home waits before it asks for a newcomer's first match. */
  newbieTriggerDelaySeconds: null as number | null,
  /** A match waits for a page that may show it. */
  get showModal(): boolean {
    return fateMatch.state.isOpen && !fateMatch.state.shell
  },
  /** Who is proposed, from when the back end names them until the user has answered. */
  get targetUserRole(): Partial<MatchedRole> {
    const { isOpen, content } = fateMatch.state
    return isOpen ? content!.targetUserRole : {}
  },
})
/** In seconds, unless the back end has told another. */
const NEWCOMER_DELAY = 60
let bounds: { floor: number; ceil: number } | undefined
let timer: ReturnType<typeof setInterval> | undefined

async function loadConfig() {
  const { data } = await chatApi.matchGetConfig()
  matchObj.autoCloseSeconds = data?.autoCloseTime ?? 999
  matchObj.newbieTriggerDelaySeconds = data?.newTime ?? NEWCOMER_DELAY
  return { floor: data?.floorTime ?? 10, ceil: data?.ceilTime ?? 20 }
}

const clearMatchTimer = () => clearInterval(timer)
whenSignedOut(clearMatchTimer)

/** Asks now and then, from each login until the back end has no more to offer. */
async function initMatchTimer() {
  const { user } = useUserStore()
  const { id } = user
  if (!id) return
  bounds ??= await loadConfig().catch(() => undefined)
  if (!bounds || user.id !== id) return
  const seconds = Math.ceil(Math.random() * (bounds.ceil - bounds.floor)) + bounds.floor
  clearMatchTimer()
  timer = setInterval(doMatchQuery, Math.max(1, seconds) * 1000)
}

/** One question at a time, and none while a match waits for its answer. */
let isAsking = false
async function doMatchQuery() {
  const { user, userRole } = useUserStore()
  const { id: userId } = user
  if (!userId || !userRole.id || isAsking || fateMatch.state.isOpen || isClosed()) return
  isAsking = true
  try {
    const { data } = await chatApi.matchQueryV2({ userId })
    if (data?.id && user.id === userId) {
      const countdown = matchObj.autoCloseSeconds ?? undefined
      void fateMatch.raise({ targetUserRole: data, countdown }).then(initMatchTimer) // the pause begins anew
    }
  } catch {
    clearMatchTimer()
  } finally {
    isAsking = false
  }
}

let firstMatch: ReturnType<typeof setTimeout> | undefined
function forgetFirstMatch() {
  clearTimeout(firstMatch)
  firstMatch = undefined
}
whenSignedOut(forgetFirstMatch)

/** Who was promised a first match and left before it came finds it at the next visit. */
function awaitFirstMatch() {
  const { getPendingSimpleMatchMark, setPendingSimpleMatchMark } = useUserMarks()
  if (firstMatch || !getPendingSimpleMatchMark()) return
  firstMatch = setTimeout(
    () => {
      forgetFirstMatch()
      setPendingSimpleMatchMark(false)
      void doMatchQuery()
    },
    (matchObj.newbieTriggerDelaySeconds ?? NEWCOMER_DELAY) * 1000,
  )
}

const report = (eventKey: string) => void kuolieApi.saveMatchEvent({ matchType: 1, eventKey }).catch(() => {})

/** Opens the chat with the question that both answer. */
async function accept(role: MatchedRole) {
  const { userRole } = useUserStore()
  const here = pages.here()
  const { data: question } = await chatApi.matchAccept({ userRoleId: userRole.id })
  fateMatch.end()
  void here.open('pages/chat/chat-c2c', {
    sid: genR2RSid([userRole.id, role.id]),
    question,
    hello: 1,
    chatObj: { meRole: roleRefOf(userRole), peerRole: roleRefOf(role), peerUserId: role.userId },
  })
  report('match_start_click')
}

const REFUSED = 2

const matches = {
  matchObj,
  initMatchTimer,
  clearMatchTimer,
  doMatchQuery,
  awaitFirstMatch,
  /** The match stays when it fails: the user has been told why, and may try again. */
  onConfirmMatch: () =>
    singleFlight('acceptMatch', async () => {
      const { isOpen, content } = fateMatch.state
      if (isOpen) await accept(content!.targetUserRole)
    }),
  onCloseMatch(reason?: number) {
    fateMatch.end()
    report(reason === REFUSED ? 'match_end_click' : 'match_close_click')
  },
}

/** The role that might suit, and the questions for one. */
export const useMatchPrompt = () => matches
