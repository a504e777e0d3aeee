import { commonApi } from '@/api'

/** Counts what a user does. Nobody waits for it, and nobody hears when it fails. */
export const countEvent = (event: string) => void commonApi.eventInfo({ event }).catch(() => {})
