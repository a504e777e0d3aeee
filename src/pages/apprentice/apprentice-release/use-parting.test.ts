import '@/messaging/fixture'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { part } from '@/features/apprenticeship/deeds'
import * as notices from '@/host/notices'
import { PAGE } from '@/host/page-stack'
import { useParting } from './use-parting'

vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => ({ askConfirm: async () => true }) }))
vi.mock('@/features/apprenticeship/deeds', async actual => ({ ...(await actual<object>()), part: vi.fn() }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  ['may', { canExpel: true, message: '' }, 1, '逐出成功'],
  ['may not', { canExpel: false, message: '徒弟今天刚拜师' }, 0, '徒弟今天刚拜师'],
] as const)('expels a disciple when the master %s', async (_may, answer, partings, words) => {
  const toast = vi.spyOn(notices, 'toast').mockClear()
  vi.mocked(part)
    .mockReset()
    .mockResolvedValue({} as never)
  const relation = { masterInfo: {}, discipleInfo: {}, becomeMasterTime: '2026-12-01 08:00:00', companionDays: 3 }
  vi.spyOn(userApi, 'masterRelation').mockResolvedValue({ data: relation } as never)
  vi.spyOn(userApi, 'validateExpel').mockResolvedValue({ data: answer } as never)

  let parting!: ReturnType<typeof useParting>
  const route = { path: 'pages/apprentice/apprentice-release' }
  const page = { route, query: { masterDiscipleId: 'm', type: '1' }, listeners: { show: new Set(), hide: new Set() } }
  const setup = () => void (parting = useParting())
  mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: page } } })
  await vi.advanceTimersByTimeAsync(0)
  parting.farewell.content.text = '后会有期'
  void parting.end()
  await vi.advanceTimersByTimeAsync(3000)
  expect([vi.mocked(part).mock.calls.length, toast.mock.calls.flat()]).toEqual([partings, [words]])
})
