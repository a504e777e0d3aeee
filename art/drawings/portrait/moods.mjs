/** Other moods of the same character: a changed face, and what hangs in the air around it. */
import { at, fill, light, line, mix } from './shapes.mjs'

const heart = (x, y, size, colour = '#F4526B') =>
  at(x, y, fill('M0 40C-44 8 -50 -20 -34 -38C-18 -54 -4 -42 0 -26C4 -42 18 -54 34 -38C50 -20 44 8 0 40Z', colour), {
    size,
  })
const spark = (x, y, r, colour = '#FFF3B0') =>
  fill(
    `M${x} ${y - r}Q${x + r * 0.16} ${y - r * 0.16} ${x + r} ${y}Q${x + r * 0.16} ${y + r * 0.16} ${x} ${y + r}Q${x - r * 0.16} ${y + r * 0.16} ${x - r} ${y}Q${x - r * 0.16} ${y - r * 0.16} ${x} ${y - r}Z`,
    colour,
  )
const drop = (x, y, size) => at(x, y, fill('M0 -40C30 0 34 40 0 44C-34 40 -30 0 0 -40Z', '#BFE6FF'), { size })

const moods = {
  laugh: {
    eyes: 'happy',
    brows: 'raised',
    mouth: 'laugh',
    marks: ['rosy'],
    tilt: -4,
    air: () => spark(-380, 190, 54) + spark(-310, 90, 28) + spark(386, 250, 42) + spark(330, 130, 24),
  },
  shy: {
    eyes: 'shut',
    brows: 'soft',
    mouth: 'smile',
    marks: ['rosy'],
    tilt: 5,
    air: () => heart(-370, 250, 1.2) + heart(-300, 130, 0.7, '#FF9CB0') + heart(380, 190, 0.9, '#FF9CB0'),
  },
  wink: {
    eyes: 'own/happy',
    brows: 'raised',
    mouth: 'smirk',
    marks: [],
    tilt: 5,
    air: () => spark(360, 220, 62, '#FFD45C') + spark(430, 130, 26, '#FFD45C') + spark(-390, 300, 30),
  },
  angry: {
    eyes: 'own',
    brows: 'angry',
    mouth: 'shout',
    marks: [],
    tilt: -3,
    air: () =>
      at(
        340,
        190,
        line(
          'M-50 -16C-20 -14 -14 -20 -16 -50M50 -16C20 -14 14 -20 16 -50M-50 16C-20 14 -14 20 -16 50M50 16C20 14 14 20 16 50',
          '#E5303F',
          20,
        ),
        { size: 1.1 },
      ) + line('M-430 170L-360 210M-410 90L-340 150M-440 260L-370 270', '#FFFFFF', 15, 'opacity=".7"'),
  },
  sad: {
    eyes: 'sad',
    brows: 'worried',
    mouth: 'frown',
    marks: ['tear'],
    tilt: 4,
    air: () => drop(-390, 240, 0.9) + drop(-330, 110, 0.6) + drop(390, 170, 0.8) + drop(420, 370, 0.6),
  },
  sleepy: {
    eyes: 'shut',
    brows: 'soft',
    mouth: 'small',
    marks: ['rosy'],
    tilt: 6,
    air: () =>
      [
        [300, 300, 40],
        [350, 210, 60],
        [410, 90, 84],
      ]
        .map(([x, y, s]) => line(`M${x} ${y}H${x + s}L${x} ${y + s}H${x + s}`, '#FFFFFF', s / 4.4))
        .join(''),
  },
  sly: {
    eyes: 'fox',
    brows: 'thin',
    mouth: 'smirk',
    marks: [],
    tilt: -5,
    air: () => spark(-380, 200, 46, '#E7C6FF') + spark(390, 280, 34, '#E7C6FF') + spark(330, 140, 20, '#E7C6FF'),
  },
}

/** The character of `look` in a mood; the ground is that of another hour. */
export function inMood(look, name, index) {
  const { eyes, brows, mouth, marks, tilt, air } = moods[name]
  const own = look.eyes.split('/')[0]
  const open = own === 'happy' || own === 'shut' ? 'round' : own
  return {
    ...look,
    eyes: eyes.replace('own', open),
    brows: look.brows === 'old' ? 'old' : brows,
    mouth,
    marks: [...look.marks, ...marks.map(mark => [mark])],
    ground: index ? mix(look.ground, '#4A4490', 0.46) : light(look.ground, 0.26),
    tilt,
    air: air(),
  }
}
