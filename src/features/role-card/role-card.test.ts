import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { nextLabels } from './next-labels'
import { useTagCard } from './use-tag-card'

const labels = (count: number) => Array.from({ length: count }, (_, id) => ({ id: String(id), label: `label ${id}` }))
const ids = (list: { id: string }[]) => list.map(({ id }) => id).sort((one, other) => Number(one) - Number(other))

beforeEach(() => vi.restoreAllMocks())

it.each([
  [0, 0],
  [20, 20],
  [25, 20],
  [45, 20],
])('of %d labels it shows %d, and others next while there are enough', (all, shown) => {
  const first = nextLabels(labels(all), [])
  const second = nextLabels(labels(all), first)
  expect([first.length, second.length, new Set(ids(second)).size]).toEqual([shown, shown, shown])
  if (all === 20) expect(ids(second)).toEqual(ids(labels(20)))
  if (all === 45) expect(ids(second).filter(id => ids(first).includes(id))).toEqual([])
})

it('keeps words that were written while the card was on its way', async () => {
  const card = useTagCard()
  const old = {
    userRoleInfo: { id: 'role', roleHeadIcon: 'face.png?v=1' },
    signatureContent: 'old',
    labelList: labels(1),
  }
  vi.spyOn(userApi, 'queryRoleCard').mockResolvedValue({ data: old } as never)
  const reading = card.getUserCardData()
  card.setMottoData('title', 'new')
  await reading
  expect(card.tagCardData.signatureContent).toBe('new')
  await card.getUserCardData({ preserveMotto: true })
  const { signatureContent, labelList, userRoleInfo } = card.tagCardData
  expect([signatureContent, labelList.length, userRoleInfo.roleHeadIcon]).toEqual(['new', 1, 'face.png'])
  vi.mocked(userApi.queryRoleCard).mockResolvedValue({ data: { ...old, labelList: null } } as never)
  await card.getUserCardData()
  expect(card.tagCardData.labelList).toEqual([]) // a role that has none
})
