import { ref } from 'vue'
import { isAnswer } from '@/api/request-once'
import { timeout } from '@/base/timing'
import { ps } from '@/core/navigation'
import { useMatching } from '@/features/matching/use-matching'
import { onShow, onUnload, page } from '@/host/pages'

/** In seconds. Who leaves before the first has passed has spent no match. */
const BEFORE_REQUEST = 1
/** The mascot has been seen searching; without its animations the outcome shows after the second time. */
const SEEN_SEARCHING = 1.5
const LONGEST_ENTRANCE = 4
const GLAD = 1.6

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
  const own = page()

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
    await own.replace('pages/role/role-card', { id: outcome.id, labelNames: outcome.labelNames })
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
    if (answer === 'refused') await own.back()
  }

  async function chooseLabels() {
    await own.open('pages/my/my-card-edit-tags')
    isChoosing = true
  }

  onShow(() => {
    if (!isChoosing) return
    isChoosing = false
    void search()
  })
  onUnload(() => void (turn.value = 0))
  ps.assertLoginStatusAndDo(() => search(isChecked))

  return { state, turn, search, chooseLabels, entered: () => enter() }
}
