import { computed, onUnmounted, reactive, ref, shallowRef, watch } from 'vue'
import { userApi } from '@/api'
import type { BondRelation } from '@/api/records/bond'
import type { Agreement } from '@/base/decide-payment'
import { bondStage } from '@/base/bond-value'
import { GiveType } from '@/base/enums'
import { sameId } from '@/base/ids'
import { ownKey } from '@/base/storage-keys'
import { useAction } from '@/components/controls/use-action'
import { useRecord } from '@/components/controls/use-record'
import { usePageShell } from '@/components/page-shell/use-page-shell'
import { isNobody } from '@/core/navigation'
import { raiseStar, ownRoleIn, rolesOf } from '@/features/bonds/deeds'
import { showStarEffect } from '@/features/bonds/star/star-effect'
import { giveGift } from '@/features/gifts/deeds'
import { openGiftPanel } from '@/features/gifts/prompts'
import { buy } from '@/features/payment/buy'
import { coinOf } from '@/features/payment/coins'
import { page } from '@/host/pages'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'
import { flightsOf, type Flight } from './flights'

const LIFT_AT_ONCE = 3

// In ms
const NEXT_FLIGHT = 800
const LANDED = 3000
const NEWS = 2000

/** In set-up: a bond is fed with gifts, which fly into its bar one after the other, and raised to its next star. */
export function usePromotion() {
  const own = page('pages/bonds/bond-card-promotion')
  const { bondRelationId, isopenGiftModel, type } = own.query
  const { user, userRole: me } = useUserStore()
  const { act, isBusy } = useAction()
  const { askConfirm } = usePageShell()

  const record = useRecord(
    async () => {
      const detail = userApi.bondRelationDetail({ bondRelationId, userRoleId: me.id })
      const [levels, { data: bond }] = await Promise.all([userApi.drillLevelList({}), detail])
      return bond && { levels: levels.data, bond }
    },
    { renewOn: ['BONDS_CHANGED', 'GIFTS_RECEIVED'] },
  )
  const levels = computed(() => record.data.value?.levels ?? [])
  /** As far as the gifts have landed. */
  const bond = shallowRef<BondRelation>()
  /** What its card shows: a new star only once it has been celebrated. */
  const card = shallowRef<BondRelation>()

  const isMember = computed(() => Boolean(ownRoleIn(bond.value)))
  const stage = computed(() => bond.value && bondStage(levels.value, bond.value))
  const mayRise = computed(() => isMember.value && stage.value!.hasDrillLevel > bond.value!.drillLevel)

  /** How much of the grade is done; the last one shows the step that has led to it. */
  const progress = computed(() => {
    if (!bond.value || !stage.value) return { done: 0, total: 0 }
    const { grade, currentLevelBondValue: start, nextBondValue: end } = stage.value
    const done = bond.value.bondValue - start
    if (end > start) return { done, total: end - start }
    const last = levels.value.find(level => level.starLevel === bond.value!.drillLevel && level.grade === grade)
    const total = last?.bondIncrement ?? 0
    return { done: done + total, total }
  })

  /** What the user does here, from the tap until it shows, however late its answer comes. */
  let underWay = 0
  /** Others give and raise it, too: while the user does, or gifts fly, that comes afterwards. */
  function catchUp() {
    if (!bond.value || !(next || underWay)) card.value = bond.value = record.data.value?.bond
  }
  watch(record.data, catchUp, { flush: 'sync' })

  async function untilShown(work: () => Promise<unknown>) {
    underWay++
    try {
      await work()
    } finally {
      underWay--
      catchUp()
    }
  }

  // Flights

  const waiting: Flight[] = []
  const shown = reactive<Flight[]>([])
  /** Several grades at once are one piece of news. */
  const news = ref<{ drillLevel: number; from: number; to: number }>()
  let next: ReturnType<typeof setTimeout> | undefined
  let clearing: ReturnType<typeof setTimeout> | undefined
  let silence: ReturnType<typeof setTimeout> | undefined

  function fly() {
    clearTimeout(clearing)
    const flight = waiting.shift()
    if (!flight) {
      next = undefined
      void record.reload()
      clearing = setTimeout(() => shown.splice(0), LANDED)
      return
    }
    shown.push(flight)
    const { grade: from } = stage.value!
    bond.value = { ...bond.value!, bondValue: bond.value!.bondValue + flight.worth }
    const { grade: to } = stage.value!
    if (to > from) {
      news.value = { drillLevel: bond.value.drillLevel, from, to }
      clearTimeout(silence)
      silence = setTimeout(() => (news.value = undefined), NEWS)
    }
    next = setTimeout(fly, NEXT_FLIGHT)
  }
  function feed(...given: Parameters<typeof flightsOf>) {
    waiting.push(...flightsOf(...given))
    if (!next) fly()
  }
  onUnmounted(() => [next, clearing, silence].forEach(clearTimeout))

  /** The service takes another member when the first one gives. */
  const occasion = () => ({
    giveType: GiveType.BOND_RELATION_GIFT,
    bondRelationId,
    userRoleIdTo: rolesOf(bond.value!).find(({ userRoleId }) => !sameId(userRoleId, me.id))!.userRoleId,
  })

  async function give() {
    const choice = await openGiftPanel({ occasion: occasion(), tabOptions: ['礼物', '背包'], tipsText: '羁绊值' })
    if (choice) feed({ ...choice.gift, giftCount: choice.giftCount }, choice.given)
  }

  async function giveQuickly() {
    if (isNobody(me)) return
    const { id, giftName, icon, qib: price, currencyType, friendship } = bond.value!.quickGift!
    const content = `送出【${giftName}】礼物，需要支付【${price}${coinOf(currencyType).alt}】，确定购买？`
    const agreed = ownKey`kj-send-gift-confirmed_${user.id}` // to this price
    if (storage.get(agreed) !== price && !(await askConfirm({ title: '送出礼物', content, isMarkClose: false }))) return
    storage.set(agreed, price)
    const gift = { ...occasion(), userRoleIdFrom: me.id, tabType: 1, giftId: id, giftCount: 1, hasContinueClick: 1 }
    const pay = (agreed: Agreement) => giveGift({ ...gift, ...agreed }, { name: giftName })
    const purchase = await buy({ price, currencyType }, pay, own)
    if (purchase.outcome === 'bought') feed({ icon, friendship, giftCount: 1 }, purchase.reply.data)
  }

  async function rise() {
    await raiseStar(bond.value!)
    await record.reload()
    bond.value = record.data.value?.bond ?? bond.value
    await showStarEffect(bondRelationId, bond.value!.drillLevel, own)
  }

  watch(
    record.data,
    () => {
      if (isopenGiftModel) void untilShown(give)
      else if (Number(type) === LIFT_AT_ONCE && mayRise.value) void act(() => untilShown(rise))
    },
    { once: true },
  )

  return {
    record,
    bond,
    card,
    isMember,
    stage,
    mayRise,
    progress,
    flights: shown,
    news,
    isBusy,
    give: () => untilShown(give),
    giveQuickly: () => act(() => untilShown(giveQuickly)),
    rise: () => act(() => untilShown(rise)),
    openDetail: () => own.open('pages/bonds/bond-detail', { bondRelationId }),
  }
}
