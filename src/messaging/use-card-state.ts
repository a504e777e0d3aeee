import { computed, watch } from 'vue'
import { cardState, recallCard, type Offer } from './card-states'

/** What a card's message tells, with what has become of its offer since. */
export function useCardState<Extra extends object>(
  offer: Offer,
  extra: () => Partial<Extra>,
  idOf: (extra: Partial<Extra>) => string | undefined,
) {
  const id = computed(() => idOf(extra()))
  // When that fails, the card shows what its message says.
  watch(id, id => id && recallCard(offer, String(id)).catch(() => {}), { immediate: true })
  return computed<Partial<Extra>>(() => ({ ...extra(), ...cardState(offer, id.value) }))
}
