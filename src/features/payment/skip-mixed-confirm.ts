import { session } from '@/api/session'
import { paddedDay } from '@/base/dates'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'

const key = () => ownKey`MIXED_PAY_SKIP_DATE_${session.userId()}`

/** The user wants to pay with both currencies today without being asked again. */
export const shouldSkipMixedPayConfirm = () => storage.get(key()) === paddedDay()
export const skipMixedPayConfirmToday = () => storage.set(key(), paddedDay())
