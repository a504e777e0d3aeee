/** Everything, what the characters say (with plot lines), and what their players say. */
export const stageTabs = [
  ['all', '全部'],
  ['skinon', '皮上'],
  ['skinoff', '皮下'],
] as const

export type Stage = (typeof stageTabs)[number][0]
