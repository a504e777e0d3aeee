/*
 * Builds the fixed list of 星钻 packs and finds one by its id.
 */
import type { StarTier } from '@/api/records/wallet'

/**
 * The number bought makes both ids, `star-60` and `star.60` for 60, so no two tiers may share it.
 */
const tier = (price: number, buyNum: number, giveNum: number): StarTier => ({
  id: `star-${buyNum}`,
  name: `${buyNum}星钻`,
  price,
  buyNum,
  giveNum,
  icon: '/static/my/wallet-star.png',
  tag: giveNum ? '赠' : '',
  appleProductId: `star.${buyNum}`,
  descNum: '',
})

/** What 星钻 cost, in yuan. */
export const starTiers = [
  tier(6, 60, 0),
  tier(18, 180, 10),
  tier(30, 300, 25),
  tier(68, 680, 70),
  tier(128, 1280, 150),
  tier(328, 3280, 450),
]

export const tierOf = (id: string) => starTiers.find(one => one.id === id)
