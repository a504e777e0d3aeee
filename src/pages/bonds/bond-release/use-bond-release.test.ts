import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { CurrencyType } from '@/base/enums'
import { releaseBond } from '@/features/bonds/deeds'
import { mixedPayment } from '@/features/payment/prompts'
import * as notices from '@/host/notices'
import { PAGE } from '@/host/page-stack'
import { useUserStore } from '@/stores/user'
import { useBondRelease } from './use-bond-release'

vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => ({ askConfirm: async () => true }) }))
vi.mock('@/features/bonds/deeds', async actual => ({ ...(await actual<object>()), releaseBond: vi.fn() }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  ['agrees to pay with the other currency', true, 1, ['强制解除成功']],
  ['declines it', undefined, 0, []],
] as const)('releases a bond by force for who %s', async (_who, answer, releases, words) => {
  const toast = vi.spyOn(notices, 'toast').mockClear()
  vi.mocked(releaseBond)
    .mockReset()
    .mockResolvedValue({} as never)
  vi.spyOn(mixedPayment, 'raise').mockResolvedValue(answer)
  const balances = { usableQib: 10, usableStar: 500 }
  vi.spyOn(userApi, 'queryWallet').mockResolvedValue({ data: balances } as never)
  useUserStore().setUser(balances)
  const detail = { bondRelationId: 'b', rescissionPrice: 60, currencyType: CurrencyType.QIB, status: 0 }
  vi.spyOn(userApi, 'queryBondRescissionDetail').mockResolvedValue({ data: detail } as never)

  let release!: ReturnType<typeof useBondRelease>
  const query = { type: '2', bondCard: JSON.stringify({ bondRelationId: 'b' }) }
  const listeners = { show: new Set(), hide: new Set() }
  const page = { route: { path: 'pages/bonds/bond-release' }, query, listeners }
  const setup = () => void (release = useBondRelease())
  mount({ setup, render: () => null }, { global: { provide: { [PAGE as symbol]: page } } })
  await vi.advanceTimersByTimeAsync(0)
  void release.ask()
  await vi.advanceTimersByTimeAsync(3000)
  expect([vi.mocked(releaseBond).mock.calls.length, toast.mock.calls.flat()]).toEqual([releases, words])
})
