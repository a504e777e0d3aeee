import { sameId } from '@/base/ids'
import { storage } from '@/host/storage'

/** What a role has just declared: the back end may tell the old words for a while. */
interface SavedMotto {
  userRoleId: string
  /** In ms. */
  savedAt: number
  signatureTitle: string
  signatureContent: string
}
type Motto = Pick<SavedMotto, 'signatureTitle' | 'signatureContent'>

const KEY = 'roleCardMottoUpdate'
/** By then the back end's word counts, in ms: it may have changed them. */
const KEPT = 5 * 60_000

export const noteMotto = (userRoleId: string, motto: Motto) =>
  storage.set(KEY, { userRoleId, savedAt: Date.now(), ...motto })

export function savedMotto(userRoleId: string): SavedMotto | undefined {
  const saved = storage.record<any>(KEY) as Partial<SavedMotto>
  const age = Date.now() - Number(saved.savedAt)
  const isFresh = sameId(saved.userRoleId, userRoleId) && age >= 0 && age < KEPT
  return isFresh ? (saved as SavedMotto) : undefined
}

/** The back end tells the same by now. */
export function settleMotto({ savedAt, signatureTitle, signatureContent }: SavedMotto, told: Partial<Motto>) {
  const isTold = told.signatureTitle === signatureTitle && told.signatureContent === signatureContent
  if (isTold && storage.record<unknown>(KEY).savedAt === savedAt) storage.remove(KEY)
}
