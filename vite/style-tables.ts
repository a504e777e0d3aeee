import type { Plugin } from 'postcss'
import { backgrounds, borderColours, borders, texts, type ColourRow } from '../src/styles/tables/colours.ts'
import { charactersOf, fontAddress, fonts } from '../src/styles/tables/fonts.ts'
import { numberClasses, rangeClasses, type NumberClasses } from '../src/styles/tables/numbers.ts'
import { themeVariables } from '../src/styles/tables/theme.ts'

const values = new Map(themeVariables.map(([name, light, dark]) => [name, { light, dark }]))
/**
 * Several classes may share a row: `a b` becomes `.a,.b`.
 */
const selector = (classes: string) =>
  classes
    .split(' ')
    .map(name => `.${name}`)
    .join(',')

function theme(name: 'light' | 'dark') {
  const variables = themeVariables.map(([variable, light, dark]) => `${variable}:${name === 'light' ? light : dark}`)
  return `.c-page.${name},.c-page-dialog.${name}{${variables.join(';')}}`
}

/** A theme variable with its fallback; other colours stay as they are. */
function colour(name: string, fallback: ColourRow[2] | 'light' = 'light') {
  if (!name.startsWith('--')) return name
  const value = values.get(name)
  if (!value) throw new Error(`The themes have no ${name}`)
  if (fallback === 'none') return `var(${name})`
  // `light` and `dark` pick that theme's value as the fallback; other text is itself the fallback.
  return `var(${name},${fallback === 'light' || fallback === 'dark' ? value[fallback] : fallback})`
}

const painted = (property: string, rows: ColourRow[]) =>
  rows.map(([classes, name, fallback]) => `${selector(classes)}{${property}:${colour(name, fallback)}}`).join('')

const drawn = () =>
  borders
    .map(([classes, side, width, name]) => {
      // An empty side draws all four borders.
      const property = side ? `border-${side}` : 'border'
      return `${selector(classes)}{${property}:${width}rpx solid ${colour(name)}}`
    })
    .join('')

/**
 * The order of the checks counts: a pattern in `as` goes before all else, its first `N` replaced
 * by the value. Otherwise `50p` gives `50%`, `0` stays without a unit and `12` gives `12rpx`.
 */
function numbered({ prefix, property, values, as }: NumberClasses) {
  const length = (value: string) => {
    if (as) return as.replace('N', value)
    if (value.endsWith('p')) return value.replace('p', '%')
    // The full width is that of the app's frame, 750rpx, not of the window; other properties take
    // the window's height.
    if (value === '100v') return property === 'width' ? '750rpx' : '100dvh'
    return value === '0' ? value : `${value}rpx`
  }
  return values
    .split(' ')
    .map(value => `.${prefix}${value}{${property}:${length(value)}}`)
    .join('')
}

const ranges = () =>
  rangeClasses
    .map(({ prefix, property, from, to, units }) => {
      const rules: string[] = []
      // Both ends belong to the range.
      for (let n = from; n <= to; n++) {
        const name = `.${prefix}${n}`
        rules.push(`${units ? `${name},${name}rpx` : name}{${property}:${n}rpx}`)
        // One rem counts as 32rpx, so with `units` the number 2 gives `2rpx` to the plain and
        // `rpx` names, and `64rpx` to the `rem` name.
        if (units) rules.push(`${name}rem{${property}:${n * 32}rpx}`)
      }
      return rules.join('')
    })
    .join('')

/** A font is named after its file; the browser fetches it when a text first uses it. */
const fontFaces = () =>
  fonts
    .map(
      name =>
        `@font-face{font-family:'${name}';src:url('${fontAddress(name)}') format('woff2');font-display:swap;unicode-range:${charactersOf(name)}}` +
        `.ff-${name}{font-family:'${name}',var(--font-family-default)}`,
    )
    .join('')

const tables: Record<string, () => string> = {
  themes: () => theme('light') + theme('dark'),
  colours: () =>
    painted('background', backgrounds) + painted('color', texts) + drawn() + painted('border-color', borderColours),
  numbers: () => numberClasses.map(numbered).join(''),
  ranges,
  fonts: fontFaces,
}

/** `@table name;` in a stylesheet stands for the rules made from a table of `src/styles/tables/`. */
export const styleTables: Plugin = {
  postcssPlugin: 'style-tables',
  AtRule: {
    table(rule, { postcss }) {
      const make = tables[rule.params]
      if (!make) throw rule.error(`There is no table "${rule.params}"`)
      rule.replaceWith(postcss.parse(make(), { from: rule.source?.input.file }).nodes)
    },
  },
}
