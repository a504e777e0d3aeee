import { MINUTE } from '@/base/durations'
import type { SavedMotto } from '@/base/hand-overs'
import { sameId } from '@/base/ids'
import { handOver } from '@/host/hand-overs'

type Motto = Pick<SavedMotto, 'signatureTitle' | 'signatureContent'>

/** By then the back end's word counts, in ms: it may have changed them. */
const KEPT = 5 * MINUTE

export const noteMotto = (userRoleId: string, motto: Motto) =>
  handOver.leave('roleCardMottoUpdate', { userRoleId, savedAt: Date.now(), ...motto })

export function savedMotto(userRoleId: string): SavedMotto | undefined {
  const saved = handOver.read('roleCardMottoUpdate')
  const age = Date.now() - Number(saved?.savedAt)
  return sameId(saved?.userRoleId, userRoleId) && age >= 0 && age < KEPT ? saved : undefined
}

/** The back end tells the same by now. */
export function settleMotto({ savedAt, signatureTitle, signatureContent }: SavedMotto, told: Partial<Motto>) {
  const isTold = told.signatureTitle === signatureTitle && told.signatureContent === signatureContent
  if (isTold && handOver.read('roleCardMottoUpdate')?.savedAt === savedAt) handOver.take('roleCardMottoUpdate')
}
