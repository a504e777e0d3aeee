import type { fonts } from '@/styles/tables/fonts'

/** Lengths are in parts of the card, which is 750 wide and 1000 high. */
export interface CardTemplate {
  name: string
  /** In `static/text-2-img`; the small one beside it ends in "_small_dy.png". */
  picture: string
  font: (typeof fonts)[number]
  colour: string
  /** When the card was made, in its lower right corner. */
  stamp?: { format: string; bottom: number; right: number; size: number; colour?: string }
}

export const cardTemplates: CardTemplate[] = [
  {
    name: '光影',
    picture: '1.jpg',
    font: 'zcool-xiaowei-400',
    colour: '#000',
    stamp: { format: 'YYYY/MM/DD', bottom: 80, right: 80, size: 48 },
  },
  { name: '波点', picture: '2.jpg', font: 'zcool-kuaile-400', colour: '#000' },
  { name: '星星', picture: '3.png', font: 'noto-sans-sc-800', colour: '#000' },
  { name: '蜡笔', picture: '4.png', font: 'liu-jian-mao-cao-400', colour: '#000' },
  {
    name: '绿纹',
    picture: '6.jpg',
    font: 'noto-serif-sc-600',
    colour: '#0b2117',
    stamp: { format: 'HH:mm', bottom: 40, right: 40, size: 40 },
  },
  { name: '拼贴', picture: '8.jpg', font: 'ma-shan-zheng-400', colour: '#312e23' },
  { name: '科技', picture: '9.jpg', font: 'zcool-qingke-huangyou-400', colour: '#222' },
  { name: '文艺', picture: '10.png', font: 'zhi-mang-xing-400', colour: '#5c5d53' },
  {
    name: '便签',
    picture: '11.jpg',
    font: 'noto-sans-sc-500',
    colour: '#000',
    stamp: { format: 'YYYY/MM/DD', bottom: 25, right: 32, size: 20, colour: '#fff' },
  },
  { name: '草稿', picture: '12.jpg', font: 'long-cang-400', colour: '#5c5d53' },
]

export const LONGEST_CARD = 140

/** Up to so many characters: letters, lines and margin. */
const sizes = [
  [20, 80, 120, 80],
  [40, 80, 120, 48],
  [50, 64, 120, 48],
  [60, 56, 96, 48],
  [90, 48, 80, 48],
  [120, 40, 80, 48],
  [LONGEST_CARD, 40, 64, 48],
] as const

export function sizeFor(length: number) {
  const [, font, line, margin] = sizes.find(([most]) => length <= most) ?? sizes.at(-1)!
  return { font, line, margin }
}
