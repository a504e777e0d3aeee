import { paddedDay } from '@/base/dates'
import { storage } from '@/host/storage'

const KEY = 'MIXED_PAY_SKIP_DATE'

/** The user wants to pay with both currencies today without being asked again. */
export const shouldSkipMixedPayConfirm = () => storage.get(KEY) === paddedDay()
export const skipMixedPayConfirmToday = () => storage.set(KEY, paddedDay())
