import type { fonts } from '@/styles/tables/fonts'

/** Lengths are in parts of the card, which is 750 wide and 1000 high. */
export interface CardTemplate {
  name: string
  /** In `static/text-2-img`; the small one beside it ends in "_small_dy.png". */
  picture: string
  font: (typeof fonts)[number]
  colour: string
  /** When the card was made, in its lower right corner. */
  stamp?: { format: string; bottom: number; right: number; size: number }
}

export const cardTemplates: CardTemplate[] = [
  {
    ...{ name: '花笺', picture: '1.jpg', font: 'zcool-xiaowei-400', colour: '#7a3b2e' },
    stamp: { format: 'YYYY/MM/DD', bottom: 80, right: 80, size: 40 },
  },
  { name: '流云', picture: '2.jpg', font: 'zcool-kuaile-400', colour: '#2f4a6d' },
  { name: '星星', picture: '3.png', font: 'noto-sans-sc-800', colour: '#5a4a2c' },
  { name: '横线', picture: '4.png', font: 'liu-jian-mao-cao-400', colour: '#3a2f22' },
  {
    ...{ name: '星夜', picture: '6.jpg', font: 'noto-serif-sc-600', colour: '#fff6dc' },
    stamp: { format: 'HH:mm', bottom: 40, right: 40, size: 40 },
  },
  { name: '叶影', picture: '8.jpg', font: 'ma-shan-zheng-400', colour: '#24452f' },
  { name: '心事', picture: '9.jpg', font: 'zcool-qingke-huangyou-400', colour: '#6d3350' },
  { name: '竹简', picture: '10.png', font: 'zhi-mang-xing-400', colour: '#4a3621' },
  {
    ...{ name: '便签', picture: '11.jpg', font: 'noto-sans-sc-500', colour: '#2b3550' },
    stamp: { format: 'YYYY/MM/DD', bottom: 25, right: 32, size: 24 },
  },
  { name: '晚霞', picture: '12.jpg', font: 'long-cang-400', colour: '#fff' },
]

export const LONGEST_CARD = 140

/** Up to so many characters: letters, lines and margin. */
const sizes = [
  [20, 80, 120, 80],
  [40, 80, 120, 72],
  [50, 64, 120, 72],
  [60, 56, 96, 72],
  [90, 48, 80, 72],
  [120, 40, 80, 72],
  [LONGEST_CARD, 40, 64, 72],
] as const

export function sizeFor(length: number) {
  const [, font, line, margin] = sizes.find(([most]) => length <= most) ?? sizes.at(-1)!
  return { font, line, margin }
}
