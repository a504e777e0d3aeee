import type { GroupLevelStage } from '@/api/records/group'
import type { Database } from '../database'

/** The highest level of each stage, and what its members are called until the owner says otherwise. */
const stages: [levelEnd: number, title: string][] = [
  [10, '初来乍到'],
  [20, '渐入佳境'],
  [30, '对答如流'],
  [40, '妙语连珠'],
  [50, '名动一方'],
  [70, '群中翘楚'],
  [99, '一代宗师'],
  [999, '传说'],
]

/** The stages of a group in the order of their levels; the number of one is its id. */
export function titleStages(database: Database, groupId: string): GroupLevelStage[] {
  const changed = new Map(
    database
      .all<{ stage: number; title: string }>('select stage, title from groupTitles where groupId = ?', groupId)
      .map(({ stage, title }) => [stage, title]),
  )
  return stages.map(([levelEnd, title], index) => ({
    levelStageId: String(index + 1),
    levelStart: index ? stages[index - 1]![0] + 1 : 1,
    levelEnd,
    rank: changed.get(index + 1) ?? title,
  }))
}

export const titleAt = (titles: GroupLevelStage[], level: number) =>
  titles.find(({ levelEnd }) => level <= levelEnd)?.rank ?? ''
