import { declarationRows } from '@/api/operations/declarations'
import { text, whole } from '../arguments'
import { answer } from '../handler'
import { saveUsageEvent } from '../reports/usage-events'

export const declarations = answer(declarationRows, {
  saveMatchEvent: ({ eventKey, matchType }, call) =>
    saveUsageEvent(call, text(eventKey), { matchType: whole(matchType) }),
})
