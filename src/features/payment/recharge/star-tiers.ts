import { ref } from 'vue'
import { userApi } from '@/api'
import type { StarTier } from '@/api/records/wallet'
import { system } from '@/host/app'
import { HostError } from '@/host/error'
import { pay, type AppleProduct } from '@/host/pay'
import { tips } from '../prompts'

/** 星钻 as they are sold for money. */
export interface RechargeTier {
  id: string
  name: string
  /** In yuan. */
  price: number
  amount: number
  /** Given on top. */
  bonus: number
  icon: string
  /** Stands before the bonus. */
  tag: string
  appleProductId: string
}

const STAR_PICTURE = '/static/my/wallet-star.png'

/** Apple's phones pay at Apple's store alone. */
export const paysByApple = () => system().platform === 'ios'

const PLATFORM = { IOS: 1, OTHER: 2 }

const tierOf = ({ id, name, price, buyNum, giveNum, icon, tag, appleProductId }: StarTier): RechargeTier => ({
  id,
  name,
  price,
  amount: buyNum,
  bonus: giveNum || 0,
  icon: icon || STAR_PICTURE,
  tag: tag || '赠送',
  appleProductId: appleProductId || id,
})

/** "¥6.00" is 6. */
const priceIn = (price: number | string) =>
  typeof price === 'number' ? price : parseFloat(price.replace(/[^\d.]/g, '')) || 0

/** Apple's store sells what it has, at its own prices. Where it names nothing those of the back end stand. */
function withApplePrices(tiers: RechargeTier[], products: AppleProduct[]) {
  if (!products.length) return tiers
  return tiers.flatMap(tier => {
    const product = products.find(({ productid }) => productid === tier.appleProductId)
    return product ? { ...tier, price: priceIn(product.price ?? product.localizedPrice ?? '') || tier.price } : []
  })
}

/** Apple's store shows the weightiest first. */
const byWeight = (one: StarTier, other: StarTier) => (Number(other.descNum) || 0) - (Number(one.descNum) || 0)

async function askApple(tiers: RechargeTier[]) {
  const providers = await pay.providers()
  if (!providers.some(({ id }) => id === 'appleiap')) throw new HostError('payment:fail no Apple store')
  return withApplePrices(tiers, await pay.products(tiers.map(({ appleProductId }) => appleProductId)))
}

/** What was read last; a failed reading leaves it. */
export const starTiers = ref<RechargeTier[]>([])

/** Fails where there are none to show. */
export async function loadStarTiers() {
  const platformType = paysByApple() ? PLATFORM.IOS : PLATFORM.OTHER
  const reply = await userApi.queryStarDiamondSkuList({ platformType }).catch(() => undefined)
  const list = reply?.data?.dataList ?? []
  const tiers = (paysByApple() ? [...list].sort(byWeight) : list).map(tierOf)
  try {
    if (tiers.length) starTiers.value = paysByApple() && pay.isOffered() ? await askApple(tiers) : tiers
  } catch {
    void tips.raise({ title: '苹果内购初始化失败', content: '发生错误，请稍后重试' })
  }
  if (!starTiers.value.length) throw new Error('No tiers of 星钻 came')
  return starTiers.value
}

const sizeOf = ({ amount, bonus }: RechargeTier) => amount + bonus

/** The smallest that covers the amount, else the largest. */
export function recommendedTier(tiers: RechargeTier[], wanted: number) {
  const rising = [...tiers].sort((one, other) => sizeOf(one) - sizeOf(other))
  return rising.find(tier => sizeOf(tier) >= wanted) ?? rising.at(-1)
}
