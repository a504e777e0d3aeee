import { taskApi } from '@/api'
import { storage } from '@/host/storage'

/** `experience` is the total that the level takes. */
interface LevelEntry {
  level: number
  experience: number
}

const KEY = 'levelInfo'

/** The level table; read once from the back end and then kept on the device. */
export async function levelInfo(): Promise<LevelEntry[] | undefined> {
  const known = storage.list<LevelEntry>(KEY)
  if (known.length) return known
  const { data } = await taskApi.getLevelList()
  if (!data) return
  storage.set(KEY, data.dataList)
  return data.dataList
}

export const getLevelAllExperience = (level: number, table: LevelEntry[]) =>
  table.find(entry => entry.level === level)?.experience ?? 0

/** What the level takes beyond the one below. */
export function getLevelExperience(level: number, table: LevelEntry[]) {
  const total = getLevelAllExperience(level, table)
  return total && level >= 2 ? total - getLevelAllExperience(level - 1, table) : total
}
