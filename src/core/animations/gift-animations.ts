import { loadLottieAnimation, type AnimationData } from './lottie-loader'

export interface GiftAnimationEntry extends Omit<AnimationData, 'data'> {
  name: string
  filePath: string
  /** Plays over the whole screen, not in a box. */
  isfullScreen: boolean
}

const BLACK_GROUND = '黑底.png'

const gift = (name: string, file: string, more: Partial<GiftAnimationEntry> = {}): GiftAnimationEntry => ({
  name,
  filePath: `static/lottie/gift/${file}.json`,
  isfullScreen: true,
  preserveAspectRatio: 'xMidYMid meet',
  ...more,
})
const ofHome = (name: string, more: Partial<GiftAnimationEntry> = {}): GiftAnimationEntry => ({
  ...gift(name, ''),
  filePath: `static/lottie/${name}.json`,
  renderer: 'canvas',
  excludeLayerNames: [],
  ...more,
})

/** The animations of gifts and of homes, by the `animationName` of what plays them. */
export const giftAnimationTable: Record<string, GiftAnimationEntry> = {
  snowfallsforyou: gift('雪落为你', 'snowfallsforyou', { isfullScreen: false }),
  deerbrooch: gift('麋鹿胸针', 'deerbrooch'),
  starandmoonpass: gift('星月同行', 'starandmoonpass', { isfullScreen: false }),
  bouquet: gift('心语花束', 'bouquet', { preserveAspectRatio: 'xMidYMid slice' }),
  loveletter: gift('挚爱情书', 'loveletter'),
  smallYing_b: gift('小萤宝', 'smallYing_b'),
  starCrystalBall: gift('萤宝水晶球', 'starCrystalBall'),
  fireworks: gift('烟花', 'fireworks'),
  littleBear: gift('小熊', 'littleBear'),
  redCandle: gift('红烛', 'redCandle'),
  windChime: gift('风铃', 'windChime'),
  heartAirplane: gift('爱心飞机', 'heartAirplane'),
  bubble: ofHome('bubble', { preserveAspectRatio: 'xMidYMid slice' }),
  plants: ofHome('plants', { preserveAspectRatio: 'xMidYMax slice', excludeLayerNames: [BLACK_GROUND] }),
  cat: ofHome('cat'),
  magpie: ofHome('magpie'),
}

/** The animation of that name, as `c-lottie-animation` plays it; undefined when there is none. */
export async function loadGiftAnimation(name: string) {
  const entry = Object.hasOwn(giftAnimationTable, name) ? giftAnimationTable[name] : undefined
  return entry && { ...entry, data: await loadLottieAnimation(entry.filePath) }
}
