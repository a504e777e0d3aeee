interface PreloadGroup {
  /** So many are loaded at once. */
  concurrency: number
  animations: string[]
}

const NEW_USER: PreloadGroup = {
  concurrency: 4,
  animations: ['page-click.json', 'click_tips.json', 'curtainOpen.json', 'role.json', 'jg.json', 'error-word.json'],
}

const others: PreloadGroup[] = [
  {
    concurrency: 3,
    animations: [
      'cat.json',
      'plants.json',
      'bubble.json',
      'magpie.json',
      'search_sunglasses.json',
      'search_loop.json',
      'search_circle.json',
    ],
  },
  {
    concurrency: 4,
    animations: [
      'gift/loveletter.json',
      'gift/heartAirplane.json',
      'gift/starCrystalBall.json',
      'gift/littleBear.json',
      'gift/bouquet.json',
      'gift/fireworks.json',
      'gift/smallYing_b.json',
      'gift/snowfallsforyou.json',
      'gift/deerbrooch.json',
      'gift/starandmoonpass.json',
      'gift/windChime.json',
      'gift/redCandle.json',
    ],
  },
  { concurrency: 2, animations: ['bond/AnniversaryBondFiveDynamic.json', 'bond/QixiBondDynamic.json'] },
  { concurrency: 4, animations: ['rabbitBox.json', 'data.json', 'hand.json'] },
]

/** New users meet the guides' animations first, everybody else last. */
export const lottiePreloadGroups = (prioritizeNewUser: boolean) =>
  prioritizeNewUser ? [NEW_USER, ...others] : [...others, NEW_USER]
