import type { Call } from '../handler'

export function saveUsageEvent({ database, caller }: Call, event: string, details: Record<string, unknown> = {}) {
  database.insert('usageEvents', {
    userId: caller?.id,
    userRoleId: caller?.currentRoleId,
    event,
    details: JSON.stringify(details).slice(0, 10_000),
    createdAt: Date.now(),
  })
}
