/*
 * Stores an app's error report, signed in or not, and logs a summary; text cut at 20,000
 * characters may no longer parse as JSON.
 */
import { messageRows } from '@/api/operations/messages'
import { whole } from '../arguments'
import { answer } from '../handler'

export const messages = answer(messageRows, {
  saveErrorMsg({ msgType, ...details }, { database, caller, log }) {
    const text = JSON.stringify(details).slice(0, 20_000)
    database.insert('errorReports', {
      userId: caller?.id,
      msgType: whole(msgType),
      details: text,
      createdAt: Date.now(),
    })
    log(`The app reports an error (${whole(msgType)}): ${text.slice(0, 300)}`)
  },
})
