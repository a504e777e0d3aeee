import { ref } from 'vue'
import { isAnswer } from '@/api/request-once'
import { timeout } from '@/base/timing'
import { ps } from '@/core/navigation'
import { useMatching } from '@/features/matching/use-matching'
import { onShow, onUnload, page, pages } from '@/host/pages'

/** In seconds. Who leaves before the first has passed has spent no match. */
const BEFORE_REQUEST = 1
/** The mascot has been seen searching; without its animations the outcome shows after the second time. */
const SEEN_SEARCHING = 1.5
const LONGEST_ENTRANCE = 4
const GLAD = 1.6

type Match = NonNullable<Awaited<ReturnType<ReturnType<typeof useMatching>['findPartner']>>>

/**
 * In set-up of the match page: one search after another, each beside its animation. The page gives way to the card of
 * whoever was found; if it has been left meanwhile, nothing comes of the search.
 */
export function useSearch(isChecked: boolean) {
  const { ensureMatchingPreconditions, findPartner } = useMatching()
  /** `refused`: by the back end. `failed`: it could not be asked. */
  const state = ref<'searching' | 'found' | 'nobody' | 'refused' | 'failed'>('searching')
  /** Counts the searches; none is under way any more when the page is left. */
  const turn = ref(0)
  let enter = () => {}
  /** The user chooses labels, and wants to be matched on return. */
  let isChoosing = false
  let found: Match | undefined

  const { id: own } = page()
  /** From beneath another page the search would close that one. */
  const isInFront = () => pages.stack().at(-1)?.id === own

  function showCard() {
    if (!found || !isInFront()) return
    const { id, labelNames } = found
    found = undefined
    void pages.replace('pages/role/role-card', { id, labelNames })
  }

  async function look(isOver: () => boolean) {
    const entrance = new Promise<void>(resolve => (enter = resolve))
    const seen = Promise.race([entrance, timeout(LONGEST_ENTRANCE)]).then(() => timeout(SEEN_SEARCHING))
    await timeout(BEFORE_REQUEST)
    if (isOver()) return
    const outcome = await findPartner().catch(failure => (isAnswer(failure) ? 'refused' : 'failed'))
    await seen
    if (isOver()) return
    if (!outcome || typeof outcome === 'string') return void (state.value = outcome ?? 'nobody')
    state.value = 'found'
    await timeout(GLAD)
    if (isOver()) return
    found = outcome
    showCard()
  }

  async function search(isReady = false) {
    const mine = ++turn.value
    const isOver = () => mine !== turn.value
    state.value = 'searching'
    const answer = isReady ? 'ready' : await ensureMatchingPreconditions().catch(() => 'failed' as const)
    if (isOver()) return
    if (answer === 'ready') return look(isOver)
    if (answer === 'failed') state.value = 'failed'
    if (answer === 'choosing') isChoosing = true
    if (answer === 'refused' && isInFront()) void pages.back()
  }

  async function chooseLabels() {
    await pages.open('pages/my/my-card-edit-tags')
    isChoosing = true
  }

  onShow(() => {
    if (isChoosing) {
      isChoosing = false
      void search()
    } else showCard()
  })
  onUnload(() => void (turn.value = 0))
  ps.assertLoginStatusAndDo(() => search(isChecked))

  return { state, turn, search, chooseLabels, entered: () => enter() }
}
