/** Characters from head to foot, for scenes with ground to stand on: their heads are those of the portraits. */
import { headDrawing, readLook } from './portrait/index.mjs'
import { at, ball, ellipse, fill, GOLD, light, line, pair, shade, solid } from './portrait/shapes.mjs'
import { readTable } from './table.mjs'

const characters = Object.fromEntries(readTable('portraits').map(row => [row.name, row]))

/** Where the soles are, in the units of the head, whose chin lies at about 610. */
const GROUND = 1180
/** The body is tucked so far under the head: these figures have no neck. */
const UNDER_CHIN = 32

const soft = { by: 8 }

/** A sleeve from the shoulder by an elbow to a hand. */
const arm = (colour, skin, path, [x, y], cuff = light(colour, 0.4)) =>
  line(path, shade(colour), 58) +
  line(path, colour, 48, 'transform="translate(-4 -4)"') +
  ball(x, y, 27, cuff) +
  ball(x + Math.sign(x) * 5, y + 14, 25, skin)

const leg = (colour, shoe) =>
  pair(
    m =>
      solid(m('M8 900H76L66 1150H18Z'), colour, '', soft) +
      solid(m('M8 1128C30 1116 60 1116 74 1130C98 1140 104 1158 100 1178H8Z'), shoe, '', { by: 6 }),
  )

const spear = (x, shaft, metal, tassel) =>
  line(`M${x} ${GROUND - 6}L${x + 34} 250`, shade(shaft, 0.3), 19) +
  line(`M${x - 3} ${GROUND - 6}L${x + 31} 250`, shaft, 12) +
  at(
    x + 36,
    236,
    solid('M0 -150C30 -100 30 -50 12 0H-12C-30 -50 -30 -100 0 -150Z', metal, '', { by: 9 }) +
      solid(
        'M-16 -4H16L30 66C14 78 -14 78 -30 66Z',
        tassel,
        line('M-8 6L-12 66M8 6L12 66', shade(tassel, 0.3), 4),
        soft,
      ),
    { turn: 3 },
  )

/** What each wears and carries below the chin: behind the head, and before what hangs down from it. */
const bodies = {
  'white-rabbit': ({ skin }) => [
    leg('#4F5F9C', '#F4E9E4') +
      solid(
        'M-62 628C-112 634 -128 690 -126 770L-158 1010C-120 1034 -82 1026 -64 1004L-20 880H20L64 1004C82 1026 120 1034 158 1010L126 770C128 690 112 634 62 628Z',
        '#D8404F',
        line('M-92 760L-104 1000M92 760L104 1000', shade('#D8404F', 0.3), 6),
        soft,
      ) +
      solid(
        'M-46 622H46L58 880L0 930L-58 880Z',
        GOLD,
        [740, 800, 860].map(y => ball(0, y, 8, '#FFF3D0')).join(''),
        soft,
      ) +
      fill('M-48 620H48L0 740Z', '#FFFFFF') +
      pair(m => solid(m('M44 620L84 640L66 800L4 736Z'), '#BF3145', '', { by: 5 })),
    pair(m => solid(m('M0 672L52 644V706Z'), '#3F5FA8', '', { by: 4 })) +
      ball(0, 674, 14, '#3F5FA8') +
      arm('#D8404F', skin, 'M-104 672C-140 720 -156 780 -152 846', [-152, 866], '#FFFFFF') +
      line('M40 846C70 900 130 900 158 800', GOLD, 6) +
      arm('#D8404F', skin, 'M104 672C160 730 176 780 150 800', [142, 806], '#FFFFFF') +
      ball(168, 776, 52, GOLD) +
      ellipse(164, 773, 37, 37, '#FFFDF4') +
      line('M164 773V748M164 773L182 780', '#42304A', 6),
  ],
  nezha: ({ skin }) => [
    pair(
      (m, side) =>
        solid(m('M14 900H72L64 1110H22Z'), skin, '', soft) +
        solid(m('M6 1092C26 1082 62 1082 76 1096C92 1104 96 1118 92 1130H6Z'), skin, '', { by: 5 }) +
        at(
          side * 56,
          1140,
          fill(
            m(
              'M-30 14C-60 -10 -40 -30 -50 -56C-24 -48 -18 -34 -8 -26C-4 -46 14 -60 34 -66C26 -44 40 -34 48 -22C58 -30 66 -40 88 -46C74 -20 80 6 44 22Z',
            ),
            '#F5703C',
          ) +
            fill(
              m(
                'M-22 14C-36 -4 -22 -14 -26 -32C-8 -24 -4 -14 4 -10C14 -24 20 -32 32 -36C28 -18 38 -10 48 -12C52 4 44 14 30 20Z',
              ),
              '#FFB84D',
            ) +
            `<ellipse cy="14" rx="46" ry="20" fill="none" stroke="#C98A22" stroke-width="17"/><ellipse cx="-2" cy="11" rx="46" ry="20" fill="none" stroke="${GOLD}" stroke-width="11"/>`,
        ),
    ) +
      solid(
        'M-92 840C-140 900 -150 960 -140 1000C-90 1024 -30 1014 0 990C30 1014 90 1024 140 1000C150 960 140 900 92 840Z',
        '#C93A4C',
        line('M0 880V990M-70 880L-92 1000M70 880L92 1000', shade('#C93A4C', 0.3), 6),
        soft,
      ) +
      solid('M-62 632C-104 640 -112 700 -104 860H104C112 700 104 640 62 632Z', '#F28AAE', '', soft) +
      solid('M-108 836H108V876H-108Z', GOLD, '', { by: 5 }),
    [-96, -58, -20, 20, 58, 96]
      .map((x, i) =>
        at(
          x,
          676 + 26 * Math.cos(x / 62),
          solid('M0 -30C26 -6 24 30 0 52C-24 30 -26 -6 0 -30Z', i % 2 ? '#8FD6A4' : '#6DBB86', '', { by: 4 }),
          { turn: -x / 5 },
        ),
      )
      .join('') +
      line('M-66 624C-40 676 40 676 66 624', GOLD, 15) +
      line('M-96 690C-150 730 -180 760 -160 800', shade(skin, 0.2), 46) +
      line('M-98 686C-150 726 -182 756 -164 794', skin, 38) +
      `<ellipse cx="-178" cy="846" rx="52" ry="56" fill="none" stroke="#C98A22" stroke-width="20"/><ellipse cx="-181" cy="843" rx="52" ry="56" fill="none" stroke="${GOLD}" stroke-width="13"/>` +
      ball(-160, 800, 27, skin) +
      spear(172, '#B5713F', '#E3EAF4', '#E5303F') +
      line('M96 690C140 740 160 770 184 776', shade(skin, 0.2), 46) +
      line('M94 686C138 734 158 764 180 770', skin, 38) +
      ball(186, 776, 28, skin),
  ],
  'lin-daiyu': ({ skin }) => [
    pair(m => solid(m('M6 1140C30 1130 62 1136 70 1178H6Z'), '#F5A6BE', '', soft)) +
      solid(
        'M-70 760C-112 900 -150 1040 -166 1150C-90 1182 90 1182 166 1150C150 1040 112 900 70 760Z',
        '#BFE3F0',
        [-100, -52, 0, 52, 100].map(x => line(`M${x * 0.5} 800L${x} 1180`, '#98C8DE', 6)).join('') +
          line('M-180 1136C-90 1168 90 1168 180 1136', '#FFFFFF', 12),
        soft,
      ) +
      solid('M-60 630C-104 640 -108 700 -86 792H86C108 700 104 640 60 630Z', '#F3FAFA', '', soft) +
      fill('M-44 624H44L0 712Z', skin) +
      line('M-48 626L8 720M48 626L0 706', '#8CC3DA', 11) +
      solid('M-88 764H88V806H-88Z', '#F5A6BE', '', { by: 4 }),
    line('M4 806C-10 880 14 930 0 1010M14 806C30 870 22 920 34 970', '#F58FAE', 12) +
      pair(m =>
        solid(
          m('M72 650C130 670 150 760 164 960C120 990 86 970 70 930C66 880 40 870 18 846L30 806C60 812 80 790 74 740Z'),
          '#E3F4F2',
          line(m('M104 730C120 800 128 880 122 960'), '#B5D9DC', 6),
          soft,
        ),
      ) +
      ellipse(0, 828, 34, 24, skin),
  ],
  'zhao-yun': ({ skin }) => [
    solid(
      'M-96 640C-170 760 -196 960 -190 1130C-120 1162 120 1162 190 1130C196 960 170 760 96 640Z',
      '#4C8FD0',
      line('M-130 820L-150 1130M130 820L150 1130', '#3A74B4', 8),
      soft,
    ) +
      leg('#5A6A94', '#8A97B8') +
      pair(m =>
        solid(
          m('M4 850H96L120 1010C84 1036 40 1036 8 1016Z'),
          '#DCE5F2',
          [900, 945, 990].map(y => line(m(`M0 ${y}C40 ${y + 14} 80 ${y + 14} 130 ${y - 4}`), '#A9B6D0', 6)).join(''),
          soft,
        ),
      ) +
      solid(
        'M-64 630C-112 640 -118 720 -100 870H100C118 720 112 640 64 630Z',
        '#E9EFF8',
        [720, 764, 808]
          .map(y =>
            line(
              `M-120 ${y}C-90 ${y + 22} -60 ${y + 22} -40 ${y}C-20 ${y + 22} 20 ${y + 22} 40 ${y}C60 ${y + 22} 90 ${y + 22} 120 ${y}`,
              '#B4C0D8',
              6,
            ),
          )
          .join(''),
        soft,
      ) +
      solid('M-106 838H106V880H-106Z', '#4C8FD0', '', { by: 4 }) +
      ball(0, 859, 27, GOLD) +
      ball(0, 720, 31, GOLD) +
      ball(0, 720, 17, '#E3EAF4'),
    spear(176, '#B5713F', '#E3EAF4', '#FFFFFF') +
      arm('#DCE5F2', skin, 'M-108 684C-146 730 -160 790 -152 850', [-152, 866], GOLD) +
      arm('#DCE5F2', skin, 'M108 684C150 740 170 770 182 780', [186, 780], GOLD) +
      pair(m =>
        solid(
          m('M58 628C110 624 148 660 150 716C120 736 90 724 72 700Z'),
          '#4C8FD0',
          line(m('M146 712C120 730 92 718 74 698'), GOLD, 11),
          soft,
        ),
      ),
  ],
}

const welcoming = { brows: 'soft', mouth: 'smile' }

/** A figure some 400 units high that stands at x, y. */
export function wholeFigure(name, x, y) {
  const look = { ...readLook(characters[name]), ...welcoming }
  const [behind, before] = headDrawing(look)
  const [body, held] = bodies[name](look)
  return `<g transform="translate(${x} ${y}) scale(.34) translate(0 ${UNDER_CHIN - GROUND})"><g transform="scale(.88 1)">${behind}</g><g transform="translate(0 ${-UNDER_CHIN})">${body}${held}</g>${before}</g>`
}
