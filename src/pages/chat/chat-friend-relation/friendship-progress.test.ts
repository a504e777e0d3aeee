import { expect, it } from 'vitest'
import { friendshipProgress } from './friendship-progress'

const milestones = [10, 20, 30].map(level => ({ level, imageUrl: '' }))
const ten = { levelBegin: 0, levelEnd: 10 }

it.each([
  [{ ...ten, currentLevel: 5, currentExp: 5 }, 50, 18.33, 1],
  [{ ...ten, currentLevel: 15, currentExp: 2 }, 20, 50.67, 2],
  [{ ...ten, currentLevel: 1, currentExp: 0 }, 0, 3.33, 1],
  [{ ...ten, currentLevel: 29, currentExp: 10 }, 100, 100, 4],
  [{ levelBegin: 10, levelEnd: 10, currentLevel: 2, currentExp: 10 }, 0, 6.67, 1],
])('shows %o', (friendship, percent, way, lit) => {
  const shown = friendshipProgress({ ...friendship, milestones })
  expect(shown.nodes.map(({ level }) => level)).toEqual([1, 10, 20, 30])
  expect([shown.percent, shown.wayPercent]).toEqual([percent, expect.closeTo(way, 2)])
  expect(shown.nodes.filter(({ isLit }) => isLit)).toHaveLength(lit)
})

it('adds no first milestone to those that have one, and needs none', () => {
  const friendship = { ...ten, currentLevel: 1, currentExp: 0 }
  const first = { level: 1, imageUrl: 'own' }
  expect(friendshipProgress({ ...friendship, milestones: [first] }).nodes).toEqual([{ ...first, isLit: true }])
  expect(friendshipProgress({ ...friendship, milestones: [] })).toMatchObject({ nodes: [], wayPercent: 0 })
})
