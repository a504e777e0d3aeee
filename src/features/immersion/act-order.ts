import type { ImmersionAct } from '@/api/records/immersion'
import { ActStatus } from '@/base/enums'
import { moved } from '@/components/list/sorting'

/**
 * The acts after one was dropped elsewhere, and in front of which one it lies now; null at the end. What has been played
 * keeps its place: an act that is dropped among it comes next.
 */
export function reorder(acts: ImmersionAct[], from: number, to: number) {
  const place = Math.max(
    to,
    acts.findIndex(({ status }) => status === ActStatus.WAITING),
  )
  const first = acts[0]!.orderIndex
  const list = moved(acts, from, place).map((act, index) => ({ ...act, orderIndex: first + index }))
  return { list, sourceActId: acts[from]!.actId, targetActId: list[place + 1]?.actId ?? null }
}
