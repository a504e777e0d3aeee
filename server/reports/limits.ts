import { DAY } from '@/base/durations'
import { Refusal, type Call } from '../handler'
import { createQuota } from '../quota'

const mayWrite = createQuota(30, DAY)
/** So many letters a day an account writes to the operators, who read them all. */
export function checkLetters({ account }: Call) {
  if (!mayWrite(account.id)) throw new Refusal('今天提交的次数太多了，请明天再来')
}

/** What a row takes beside its text. */
const ROW = 200
const maySay = createQuota(2 * 2 ** 20, DAY)
/**
 * So many characters a day an app tells by itself; before the login those of an address count together. What is more is
 * dropped without a word: nobody waits for it.
 */
export const mayTell = ({ caller, address }: Call, told: string) => maySay(caller?.id ?? address, told.length + ROW)
