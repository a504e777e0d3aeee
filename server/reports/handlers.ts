import { reportRows } from '@/api/operations/reports'
import { text } from '../arguments'
import { answer } from '../handler'
import { saveUsageEvent } from './usage-events'

export const reports = answer(reportRows, {
  eventInfo: ({ event, ...details }, call) => saveUsageEvent(call, text(event), details),
  saveEvent2026: ({ eventKey }, call) => saveUsageEvent(call, text(eventKey)),
})
