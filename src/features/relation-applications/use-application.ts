import { computed, shallowRef } from 'vue'
import { userApi } from '@/api'
import type { Item } from '@/api/records/item'
import type { RoleFace } from '@/api/records/role'
import { ItemType } from '@/base/enums'
import { sameId } from '@/base/ids'
import { createPagedList } from '@/base/paged-list'
import { timeout } from '@/base/timing'
import { useAction } from '@/components/controls/use-action'
import { openApprenticeShop } from '@/features/apprentice-shop/prompts'
import { openBondShop } from '@/features/bond-shop/prompts'
import { toast } from '@/host/notices'
import { onShow, page, readQuery } from '@/host/pages'
import { useShieldStatus } from '@/messaging/send/shield-status'

/** All that is different when a bond is offered and when a master is asked. */
const kinds = {
  bond: {
    title: '羁绊申请',
    type: ItemType.RELATIONSHIP_CARD,
    bag: '我的羁绊',
    lack: '还没有羁绊卡，先去挑一张吧',
    shop: openBondShop,
    refusal: { action: '绑定', shieldedByPeerMessage: '你已经被对方屏蔽，无法绑定' },
    sent: '发送羁绊申请成功',
  },
  apprenticeship: {
    title: '拜师申请',
    type: ItemType.APPRENTICESHIP,
    bag: '我的拜师礼',
    lack: '还没有拜师礼，先去挑一份吧',
    shop: async () => Boolean(await openApprenticeShop()),
    refusal: { action: '拜师' },
    sent: '发送拜师申请成功',
  },
}

const BAG_PAGE = 100
/** In seconds: time to read that it has gone out. */
const LEAVE_AFTER = 1

/** Where the friend was chosen, there is nothing left to do. */
const choosers = ['pages/chat/chat-friend-list', 'pages/chat/chat-friend-list-choose-multiple'] as const

type Card = Pick<Item, 'itemId' | 'name' | 'imageUrl'> & Partial<Item>

interface Application {
  /** The one whom the page was opened for, unless there are several. */
  asked?: Pick<RoleFace, 'userRoleId'>[]
  /** Tells the back end, and those roles: a deed. */
  send: () => Promise<unknown>
}

/**
 * In set-up of a page on which a role asks others to be tied to it: with a card of the bag, chosen in a ring of them, and a
 * few words. `application-page` draws what this answers; the page brings its card, and what is written on it:
 *
 * ```ts
 * const application = useApplication('apprenticeship')
 * const { from, to, card } = application
 * const gift = () => ({ from, to, cardItem: card.value!, declaration, requestId: draft.id })
 * const send = () => application.apply({ send: () => askMaster(gift()).then(draft.clear) })
 * ```
 *
 * An application counts once the back end has taken it: its message goes out by itself, however long that takes.
 */
export function useApplication(name: keyof typeof kinds) {
  const kind = kinds[name]
  const own = page('pages/relationship/relationship-apply', 'pages/apprentice/apprentice-apply')
  const { query } = own
  const { act, isBusy } = useAction()

  /** Who asks, and whom, as the cards draw them. */
  const roles = {
    userRoleId: query.fromroleid,
    roleName: query.fromrolename ?? '',
    pid: query.frompid ?? '',
    roleHeadIcon: query.fromroleicon ?? '',
    receiveUserRoleId: query.toroleid,
    receiveRoleName: query.torolename ?? '',
    receivePid: query.topid ?? '',
    receiveRoleHeadIcon: query.toroleicon ?? '',
    receiveUserId: query.touserid,
  }
  const { userRoleId, roleName, pid, roleHeadIcon } = roles
  const from: RoleFace = { userRoleId, roleName, pid, roleHeadIcon }
  const to: RoleFace & { userId: string } = {
    userId: roles.receiveUserId,
    userRoleId: roles.receiveUserRoleId,
    pid: roles.receivePid,
    roleName: roles.receiveRoleName,
    roleHeadIcon: roles.receiveRoleHeadIcon,
  }

  const bag = createPagedList<Item>({
    load: async ({ pageNum }) => (await userApi.getMyBag({ type: kind.type, pageNum, pageSize: BAG_PAGE })).data,
    keep: ({ num }) => num > 0,
  })
  // Another page may sell some, too.
  onShow(() => void bag.refresh())

  /** From where the user comes, one may have been chosen already. */
  const passed = readQuery(query.carditem)
  const chosen = shallowRef<Partial<Item>>(passed)
  const cards = computed(() => {
    const owned: Card[] = bag.items.value
    return (owned.length || !passed.itemId ? owned : [passed as Card]).map(card => ({ ...card, ...roles }))
  })
  const current = computed(() => {
    const isSame = (key: 'id' | 'itemId') => cards.value.findIndex(card => sameId(card[key], chosen.value[key]))
    return Math.max(0, isSame('id'), isSame('itemId'))
  })
  const card = computed(() => cards.value[current.value])

  return {
    kind,
    from,
    to,
    isBusy,
    bag,
    cards,
    current,
    card,
    /** By its place in the ring. */
    choose: (index: number) => void (chosen.value = cards.value[index] ?? chosen.value),

    async visitShop() {
      if (await kind.shop()) await bag.refresh()
    },

    apply: ({ asked = [to], send }: Application) =>
      act(async () => {
        for (const { userRoleId: targetUserRoleId } of asked) {
          const pair = { targetUserRoleId, sourceUserRoleId: roles.userRoleId }
          if (await useShieldStatus().interceptShieldedUser({ ...pair, ...kind.refusal })) return
        }
        await send()
        toast(kind.sent)
        await timeout(LEAVE_AFTER)
        await own.backPast(...choosers)
      }),
  }
}
