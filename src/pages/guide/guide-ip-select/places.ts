import type { Interest } from '@/api/records/newbie'

/** The places on the page, by what stands there: works that are hot, other works, kinds of works. */
export const kinds = ['big', 'hot', 'big', 'other', 'hot', 'other', 'big', 'big', 'hot', 'other'] as const
type Kind = (typeof kinds)[number]
const kindOf = ({ type }: Interest): Kind => (type === 1 ? 'hot' : type === 3 ? 'big' : 'other')

/** Each place takes the next one of its kind; what is beyond them is not shown. */
export function fillPlaces(interests: Interest[]) {
  const waiting = [...interests]
  return kinds.map(kind => {
    const next = waiting.findIndex(interest => kindOf(interest) === kind)
    return next < 0 ? undefined : waiting.splice(next, 1)[0]
  })
}
