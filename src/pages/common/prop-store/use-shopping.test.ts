/*
 * Checks what send does with a card, which must be bought before it is given, and with another
 * item, which is not bought here. Purchases, the confirmation and page opening are replaced by
 * mocks, while the payment logic between them runs for real. Each case compares how often
 * something was bought and how often a page was opened.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { CurrencyType, ItemType } from '@/base/enums'
import type { Thing } from '@/features/items/item-rules'
import { insufficientBalance, mixedPayment } from '@/features/payment/prompts'
import { useUserStore } from '@/stores/user'
import { useShopping } from './use-shopping'

const askConfirm = vi.fn<() => Promise<boolean>>()
vi.mock('@/components/page-shell/use-page-shell', () => ({ usePageShell: () => ({ askConfirm }) }))
/**
 * Hoisted because vi.mock moves above the imports, and its factory reads this value as soon as the
 * mocked module loads.
 */
const exchange = vi.hoisted(() => vi.fn(async () => ({})))
vi.mock('@/features/payment/deeds', () => ({ buyItem: exchange }))
vi.spyOn(userApi, 'queryWallet').mockResolvedValue({ data: {} } as never)
const open = vi.hoisted(() => vi.fn())
// Only page is replaced; the module's other exports stay real.
vi.mock('@/host/pages', async load => ({ ...(await load<object>()), page: () => ({ open }) }))
// Clears the counted calls but keeps the implementations, so each case starts from zero.
beforeEach(() => void [exchange, open].forEach(call => call.mockClear()))

const card: Thing = {
  itemId: 'c',
  name: '羁绊卡',
  type: ItemType.RELATIONSHIP_CARD,
  price: 60,
  currencyType: CurrencyType.QIB,
}
const frame: Thing = { ...card, itemId: 'f', type: ItemType.AVATAR_FRAME }
const agreed = { confirm: true, usableQib: 60 }

// The last pair is purchases, then opened pages. Both things cost 60, so 10 云栖币 fall short: the
// card ends at [0, 0] even with the default 100 星钻.
it.each([
  ['bought first', card, agreed, [1, 1]],
  ['not wanted at that price', card, { ...agreed, confirm: false }, [0, 0]],
  ['not to be paid with 星钻 for want of 云栖币', card, { ...agreed, usableQib: 10 }, [0, 0]],
  ['paid with its letter', frame, agreed, [0, 1]],
  ['too dear, and no 星钻 are wanted', frame, { ...agreed, usableQib: 10, usableStar: 0 }, [0, 0]],
])(
  'sends something to a friend: %s',
  async (_, thing, { confirm, usableQib, usableStar = 100 }: any, [bought, given]) => {
    useUserStore().setUser({ usableQib, usableStar })
    askConfirm.mockResolvedValue(confirm)
    // Both payment prompts resolve to undefined, so no case gets an agreement out of them.
    vi.spyOn(mixedPayment, 'raise').mockResolvedValue(undefined as never)
    vi.spyOn(insufficientBalance, 'raise').mockResolvedValue(undefined as never)
    await useShopping().send(thing)
    expect([exchange.mock.calls.length, open.mock.calls.length]).toEqual([bought, given])
  },
)
