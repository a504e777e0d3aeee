import { computed, reactive, ref } from 'vue'
import { chatApi, paymentApi, userApi } from '@/api'
import type { Item } from '@/api/records/item'
import { ItemType } from '@/base/enums'
import { sameId } from '@/base/ids'
import { createPagedList } from '@/base/paged-list'
import { refreshBagRedDots } from '@/core/unread-summary'
import { openGiftLetter } from '@/features/gifts/prompts'
import { isAppearance } from '@/features/items/item-rules'
import { showWorn } from '@/features/items/wearing'
import { toast } from '@/host/notices'
import { page, readQuery } from '@/host/pages'
import { friendRoles, roleRefOf, type RoleRef } from '@/messages/roles'
import { useUserStore } from '@/stores/user'

/** Who gets something out of the pack. */
export type Side = 'self' | 'friend'

type Receiver = RoleRef & { userId?: string }

const FOR_ONESELF = 2
const FRIENDS = 30
const recipients: Record<Side, number> = { self: 1, friend: 2 }
/** Packs have numbers of their own for what lies in them. */
const types: Record<number, number> = { 1: ItemType.AVATAR_FRAME, 2: ItemType.CHAT_BUBBLE }

/** Opens a pack for a role of the user's own and, where the pack is for two, for a friend of that role. */
export function useFestivePack() {
  const { back, query } = page('pages/my/my-festive-gift-use')
  const pack = readQuery(query.item)
  const entries = pack.items ?? []
  const isForTwo = pack.packType !== FOR_ONESELF
  if (!pack.id) {
    toast('没有找到这个礼包')
    void back()
  }

  const side = ref<Side>('self')
  /** The cell that was tapped last, which the preview shows. */
  const marked = ref<Receiver>()
  const chosen = reactive<{ [Who in Side]?: Receiver }>({})

  const own = createPagedList<Receiver>({
    load: async () => ({ dataList: (await userApi.queryUserRoleList()).data.dataList.map(roleRefOf), hasMore: false }),
    idOf: ({ userRoleId }) => userRoleId,
  })
  const friends = createPagedList<Receiver>({
    async load({ pageNum }) {
      const question = { userRoleId: chosen.self!.userRoleId, roleName: '', pageNum, pageSize: FRIENDS }
      const { dataList } = (await chatApi.searchFriendList(question)).data
      return { dataList: dataList.map(friend => friendRoles(friend).peer), hasMore: dataList.length === FRIENDS }
    },
    idOf: ({ userRoleId }) => userRoleId,
  })

  /** What this side gets. */
  function itemFor(who: Side): Partial<Item> & { giveQuality?: string; blessings?: string } {
    const entry =
      (isForTwo && entries.find(({ recipientType }) => recipientType === recipients[who])) ||
      (entries[who === 'friend' ? 1 : 0] ?? entries[0])
    if (!entry) return {}
    const { itemId, itemType, itemName: name, itemIcon: imageUrl, countdown, giveQuality, blessings } = entry
    const type = types[itemType] ?? ItemType.GIFT
    const resourceCall = entry.resourceCall || 'default'
    return { itemId, type, name, imageUrl, countdown, giveQuality, blessings, resourceCall }
  }
  const item = computed(() => itemFor(side.value))
  const face = computed(
    () => marked.value?.userHeadIcon ?? (side.value === 'self' ? useUserStore().userRole.roleHeadIcon : ''),
  )

  function turnTo(next: Side) {
    if (next === side.value) return
    if (!chosen.self) return toast('请先选择自己的角色')
    side.value = next
    marked.value = chosen[next]
  }

  /** Another role has other friends. */
  function chooseSelf(role: Receiver) {
    if (!sameId(role.userRoleId, chosen.self?.userRoleId)) {
      chosen.friend = undefined
      friends.clear()
    }
    chosen.self = role
  }

  const use = () =>
    paymentApi.useFestiveGift({ userRoleId: chosen.self!.userRoleId, packId: pack.id, friendUserRoleId: '' })

  async function leave() {
    toast('使用成功')
    const own = itemFor('self')
    if (isAppearance(own)) showWorn(chosen.self!.userRoleId!, own.type!, own)
    void refreshBagRedDots()
    await back()
  }

  async function giveTo(friend: Receiver) {
    chosen.friend = friend
    const isGiven = await openGiftLetter({
      item: item.value,
      fromRole: chosen.self!,
      toRole: friend,
      draft: item.value.blessings,
      packId: pack.id,
    })
    if (isGiven) await leave()
  }

  async function confirm() {
    const role = marked.value
    if (!role) return toast('请选择角色')
    if (side.value === 'friend') return giveTo(role)
    chooseSelf(role)
    if (isForTwo) return turnTo('friend')
    await use()
    await leave()
  }

  return { pack, isForTwo, side, turnTo, own, friends, marked, item, face, confirm }
}
