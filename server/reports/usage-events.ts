import type { Call } from '../handler'
import { mayTell } from './limits'

export function saveUsageEvent(call: Call, event: string, more: Record<string, unknown> = {}) {
  const { database, caller } = call
  const details = JSON.stringify(more).slice(0, 10_000)
  if (!mayTell(call, event + details)) return
  database.insert('usageEvents', {
    userId: caller?.id,
    userRoleId: caller?.currentRoleId,
    event,
    details,
    createdAt: Date.now(),
  })
}
