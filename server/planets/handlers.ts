import { planetRows } from '@/api/operations/planets'
import { text } from '../arguments'
import { answer, Refusal } from '../handler'
import { planet } from './planets'
import { userRoleRow } from '../roles/user-roles'

export const planets = answer(planetRows, {
  /** The planet that the current role comes from. */
  queryNewPlanet: (_, { database, caller }) =>
    planet(database, userRoleRow(database, caller?.currentRoleId ?? '')?.planetId ?? null)!,

  selectPlant({ planetId }, { database, account }) {
    const chosen = planet(database, text(planetId))
    if (!chosen) throw new Refusal('该星球不存在')
    database.run('update accounts set planetId = ? where id = ?', chosen.id, account.id)
    return chosen
  },
})
