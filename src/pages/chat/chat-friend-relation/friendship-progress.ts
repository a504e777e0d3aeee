export interface Milestone {
  level: number
  imageUrl: string
}

interface Friendship {
  currentLevel: number
  /** Experience at which the level begins, and at which the next one does. */
  levelBegin: number
  levelEnd: number
  currentExp: number
  milestones: Milestone[]
}

const FIRST: Milestone = { level: 1, imageUrl: '/static/chat/friend-relation-stone1.png' }

const share = (part: number, whole: number) => (whole > 0 ? Math.min(1, Math.max(0, part / whole)) : 0)

/** How far two friends have come, in percent of a level and of the way along all milestones. */
export function friendshipProgress({ currentLevel, levelBegin, levelEnd, currentExp, milestones }: Friendship) {
  const inLevel = share(currentExp - levelBegin, levelEnd - levelBegin)
  const isFull = inLevel === 1
  /** A full level lights the next one's milestone. */
  const level = isFull ? currentLevel + 1 : currentLevel
  const nodes = milestones.length && milestones[0]!.level > FIRST.level ? [FIRST, ...milestones] : milestones
  const reached = nodes.findLastIndex(node => node.level <= level)

  function wayAlong() {
    const steps = nodes.length - 1
    if (steps < 1) return 0
    if (reached === steps) return 1
    if (reached < 0) return 0
    const from = reached ? nodes[reached]!.level : 0
    const to = nodes[reached + 1]!.level
    return (reached + share(level - from + (isFull ? 0 : inLevel), to - from)) / steps
  }

  return {
    percent: inLevel * 100,
    nodes: nodes.map(node => ({ ...node, isLit: node.level <= level })),
    reached: Math.max(0, reached),
    wayPercent: wayAlong() * 100,
  }
}
