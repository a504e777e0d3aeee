import type { Database } from '../database'
import { recordId } from '../ids'
import { bindItem, wearItem } from '../items/decorations'

/** Items go by the names of their pictures, with "theme" or "welcome" before those of homes. */
const own = (database: Database, userRoleId: string, item: string) => {
  const itemId = recordId(`item ${item}`)
  bindItem(database, userRoleId, itemId)
  return itemId
}

export const dress = (database: Database, userRoleId: string, item: string) =>
  wearItem(database, userRoleId, own(database, userRoleId, item))

/** What hangs in the wardrobes of some beside what they wear. */
const wardrobes: Record<string, string[]> = {
  'sun-wukong': ['blaze', 'royal', 'PeachBanquet', 'SamadhiFire', 'theme overlay', 'theme glass', 'welcome plants'],
  'lin-daiyu': ['rose-thorn', 'snowfall', 'RedMansion', 'theme daylight-flower', 'theme daylight-ice'],
  'tang-sanzang': ['tea-party', 'MountainPass', 'theme banner'],
  'zhu-bajie': ['panda', 'PeachBanquet', 'theme daylight'],
  persephone: ['butterfly', 'DaisyMilk', 'theme daylight-rose', 'welcome bubble'],
}

/** Everybody has seen what they own. */
export function seedWardrobes(database: Database, roleOf: (character: string) => { id: string }) {
  for (const [character, items] of Object.entries(wardrobes)) {
    for (const item of items) own(database, roleOf(character).id, item)
  }
  database.run('update decorations set isNew = 0')
}
