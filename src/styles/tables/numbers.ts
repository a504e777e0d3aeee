/**
 * Classes made of a prefix and a number: `w24` is 24rpx wide, `ml-52` has a left margin of -52rpx, `h100p` is 100% high and
 * `w100v` as wide as the window. Of two classes on one element the later row wins: `pt20` overrides the top of `p10`.
 */
export interface NumberClasses {
  /**
   * Stands directly before the number, so a dash between them belongs to the prefix: `round-w-`
   * and 4 make `round-w-4`. Two rows must not arrive at the same name. `z` lists no negative
   * numbers, and a -1 there would be called `z-1`, which the row `z-` already makes of its 1.
   */
  prefix: string
  /**
   * One CSS property for the whole row. It may cover several sides: for the native table
   * `padding-inline` is written out as a left and a right padding.
   */
  property: string
  /**
   * Whole numbers with a space between them, a minus where needed, and `p` or `v` behind those
   * that are not in rpx: `50p` in the row `l` makes `l50p`, which is `left: 50%`. The list is
   * closed: there is no `w23` until 23 is added to its row. A dot or a percent sign has no place
   * here, since the native table takes only class names of letters, digits, underscores and
   * dashes.
   */
  values: string
  /** How the number is written; as a length in rpx without it. */
  as?: string
}

/**
 * Mind the place of a new row. `p` stands before its four sides and `px` behind them, so `px32`
 * beats `pl16`; `mx` stands before `mr` and `ml`, so there `mr8` beats `mx16`. With `0.N` the
 * digit goes behind the point: `opacity5` is 0.5, but a 10 would come out as 0.10, fainter than
 * `opacity2`. The `va` classes work in the web view alone, because the native table refuses
 * `vertical-align`.
 */
export const numberClasses: NumberClasses[] = [
  { prefix: 'g-f-g', property: 'flex-grow', values: '1 2 3 4', as: 'N' },
  { prefix: 'g-f-s', property: 'flex-shrink', values: '1 2 3 4', as: 'N' },
  { prefix: 'l', property: 'left', values: '-32 -16 -10 -8 -4 -2 0 2 4 6 8 16 20 30 32 38 40 48 50 60 64 82 50p' },
  { prefix: 'r', property: 'right', values: '-60 -16 -8 -4 -2 0 2 4 8 16 20 30 32 40 50 55 60 64' },
  {
    prefix: 't',
    property: 'top',
    values: '-300 -16 -12 -8 -4 -2 0 2 3 4 6 8 16 20 24 30 32 34 36 38 40 42 48 50 56 60 64 72 106 110 128 236 50p',
  },
  { prefix: 'b', property: 'bottom', values: '0 2 4 8 16 18 20 28 30 32 40 48 50 60 64' },
  {
    prefix: 'fs',
    property: 'font-size',
    values: '13 14 16 18 20 22 24 25 26 27 28 30 32 34 35 36 40 45 48 50 52 55 60 65 70 72 96',
  },
  { prefix: 'ls', property: 'letter-spacing', values: '1 2 4 6 8 10 16 32' },
  {
    prefix: 'lh',
    property: 'line-height',
    values:
      '16 18 20 21 22 23 24 25 26 27 28 29 30 32 35 36 40 42 44 45 46 48 50 52 55 56 58 60 64 65 70 72 76 80 84 96 100 110 112 120 150',
  },
  { prefix: 'fw', property: 'font-weight', values: '400 500 600 700', as: 'N' },
  { prefix: 'minw', property: 'min-width', values: '96 100p' },
  { prefix: 'maxw', property: 'max-width', values: '200 280 522 100p' },
  { prefix: 'minh', property: 'min-height', values: '106 100p' },
  { prefix: 'maxh', property: 'max-height', values: '210 280 100p' },
  {
    prefix: 'w',
    property: 'width',
    values:
      '0 2 4 6 8 12 14 16 20 22 24 26 28 30 32 34 36 38 40 42 44 48 50 52 56 58 60 64 67 68 70 72 76 80 82 84 88 90 92 96 98 100 104 108 110 112 114 116 120 128 130 132 136 140 144 150 152 160 164 172 176 178 180 182 184 186 190 192 196 198 200 202 208 210 212 216 218 220 226 232 240 248 250 256 260 262 280 300 316 320 328 336 340 350 356 360 366 414 420 430 454 486 512 522 526 550 552 566 628 686 702 750 60p 80p 90p 95p 100p 100v',
  },
  {
    prefix: 'h',
    property: 'height',
    values:
      '0 2 4 5 6 8 10 12 14 16 20 22 24 26 28 30 32 34 36 40 42 44 46 48 50 52 56 58 60 64 67 68 70 72 76 80 84 86 88 90 96 98 100 108 110 112 114 116 120 124 128 130 132 136 140 144 150 152 160 162 166 168 172 176 180 184 186 192 196 200 210 214 218 220 240 250 256 260 280 290 300 320 350 368 400 420 450 500 512 80p 100p 100v',
  },
  { prefix: 'va', property: 'vertical-align', values: '1 2 3 4 5 6 8 10 -1 -2 -3 -4 -5 -6 -8 -10' },
  { prefix: 'z', property: 'z-index', values: '0 1 2 3 4 5 6 7 10 11', as: 'N' },
  { prefix: 'z-', property: 'z-index', values: '0 1 2 3 4 5 6 7 10 11', as: 'N' },
  { prefix: 'p', property: 'padding', values: '2 4 6 8 10 12 14 16 20 24 30 32 40 64 128' },
  {
    prefix: 'pt',
    property: 'padding-top',
    values: '1 2 4 6 8 10 12 14 16 20 24 26 30 32 36 40 48 50 60 64 112 120 128 130 150',
  },
  {
    prefix: 'pb',
    property: 'padding-bottom',
    values: '0 2 4 6 8 10 12 14 16 20 24 26 30 32 36 40 48 50 60 64 80 110 128',
  },
  {
    prefix: 'pl',
    property: 'padding-left',
    values: '2 4 6 8 9 10 12 14 16 20 22 24 26 28 30 32 36 40 48 50 60 64 128',
  },
  {
    prefix: 'pr',
    property: 'padding-right',
    values: '0 2 4 6 8 9 10 12 14 16 20 22 24 28 30 32 36 40 48 50 60 64 70 128',
  },
  { prefix: 'px', property: 'padding-inline', values: '32' },
  { prefix: 'm', property: 'margin', values: '2 4 6 8 10 12 14 16 20 24 32 40 64 128' },
  { prefix: 'mx', property: 'margin-inline', values: '8 16 32' },
  {
    prefix: 'mr',
    property: 'margin-right',
    values: '2 4 6 8 10 12 14 16 18 20 24 26 28 32 36 38 40 46 48 50 52 60 64 68 74 76 80 120 128 142 256',
  },
  {
    prefix: 'ml',
    property: 'margin-left',
    values: '-52 -32 -24 -4 2 4 6 8 10 12 16 20 24 26 28 32 36 40 48 52 60 64 68 76 80 82 88 100 120 128 132 156 256',
  },
  {
    prefix: 'mt',
    property: 'margin-top',
    values:
      '-24 2 3 4 6 8 10 12 14 16 18 20 24 28 30 32 36 38 40 46 48 50 52 58 60 64 72 80 90 96 98 100 120 128 256 512',
  },
  {
    prefix: 'mb',
    property: 'margin-bottom',
    values: '0 2 4 6 8 10 12 14 16 18 20 24 28 30 32 36 38 40 44 48 50 52 60 64 72 80 96 128 256',
  },
  {
    prefix: 'br',
    property: 'border-radius',
    values: '2 3 4 5 6 8 10 12 14 15 16 17 18 20 24 28 30 32 34 36 40 42 48 56 60 64 80 82 84 128 200 50p',
  },
  { prefix: 'round-w-', property: 'border-width', values: '2 4 6 8' },
  { prefix: 'opacity', property: 'opacity', values: '0 2 3 4 5 6 7 8', as: '0.N' },
]

/**
 * Evenly numbered families, with every whole number from `from` to `to`: `marginT20`.
 * With units there are `marginT20rpx`, the same, and `marginT2rem`, counted in rem of 32rpx.
 */
interface RangeClasses {
  /**
   * Includes the letters of the side: `marginT`, not `margin`.
   */
  prefix: string
  property: string
  /**
   * May be negative: the `absolute` families start at -40.
   */
  from: number
  /**
   * Belongs to the range itself, so -40 to 120 makes 161 numbers.
   */
  to: number
  /**
   * Left out where only the bare number is wanted. With it, `marginT2rem` is 64rpx, while
   * `marginT2` is 2rpx.
   */
  units?: true
}

/**
 * The letter ends the class prefix, the word is the CSS property: `absoluteT` sets `top`.
 */
const positions = { T: 'top', R: 'right', B: 'bottom', L: 'left' }
/**
 * The letters go behind `margin` or `padding` in the class, the suffix behind the same word in the
 * property. `LR` and `RL` are two spellings of one pair, so `marginLR8` and `marginRL8` mean the
 * same. The native table can split `-inline` and `-block` into their two sides.
 */
const sides = { '': '', T: '-top', R: '-right', B: '-bottom', L: '-left', LR: '-inline', RL: '-inline', TB: '-block' }

/**
 * The rows follow the order of the objects above: for each space the whole box, then single sides,
 * then pairs.
 */
export const rangeClasses: RangeClasses[] = [
  ...Object.entries(positions).map(([side, property]) => ({ prefix: `absolute${side}`, property, from: -40, to: 120 })),
  ...['margin', 'padding'].flatMap(space =>
    Object.entries(sides).map(([side, suffix]): RangeClasses => ({
      prefix: space + side,
      property: space + suffix,
      from: 0,
      to: 120,
      units: true,
    })),
  ),
  { prefix: 'font', property: 'font-size', from: 12, to: 80, units: true },
]
