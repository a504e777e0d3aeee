import { declarationRows } from '@/api/operations/declarations'
import { text, whole } from '../arguments'
import { answer } from '../handler'
import { hasDailyCoins, newTypes } from '../items/shelves'
import { matchesLeft } from '../matching/random-matches'
import { saveUsageEvent } from '../reports/usage-events'

export const declarations = answer(declarationRows, {
  saveMatchEvent: ({ eventKey, matchType }, call) =>
    saveUsageEvent(call, text(eventKey), { matchType: whole(matchType) }),

  querykuolieAggregateData: (_, { database, account }) => ({
    typeNew: newTypes(database, account.id),
    dailyQib: { claimed: hasDailyCoins(database, account.id) },
    randomNum: matchesLeft(database, account.id),
  }),
})
