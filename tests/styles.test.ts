/*
 * Checks in a real browser what the style sheets come to once they are compiled: colours by theme,
 * lengths by class name, fonts and the fixed zoom. The tests of classes first put the full sheets
 * into the page with `addAllClasses` and then ask `computed` for single values, which it reads
 * from elements made for the purpose. The last two tests look at the app as it is served.
 */
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { preprocessCSS, resolveConfig } from 'vite'
import { expect, test } from 'vitest'
import { themedControls } from '../vite/control-styles'
import { rpxCss } from '../vite/rpx'
import { styleTables } from '../vite/style-tables'
import { useBrowser } from './browser'

const { openPhone } = useBrowser()

/** The app ships what its pages name; here is all that they may. */
async function addAllClasses(page: Page) {
  const plugins = [styleTables, themedControls, rpxCss]
  // With `configFile: false` the project's own Vite configuration stays out, and only the plugins
  // listed here shape the CSS.
  const config = await resolveConfig({ configFile: false, css: { postcss: { plugins } } }, 'build')
  // The order counts: between rules of equal weight the sheet added last wins.
  for (const name of ['index', 'later']) {
    const file = `${import.meta.dirname}/../src/styles/${name}.css`
    await page.addStyleTag({ content: (await preprocessCSS(readFileSync(file, 'utf8'), file, config)).code })
  }
}

/** The computed value of a property on an element with these classes, inside elements with those of `around`. */
const computed = (page: Page, around: string, classes: string, property: string) =>
  page.evaluate(
    ([around, classes, property]) => {
      const outer = document.body.appendChild(document.createElement('div'))
      outer.className = around!
      const element = outer.appendChild(document.createElement('div'))
      element.className = classes!
      // `content::before` splits into the property `content` and the pseudo-element `before`.
      // Without `::` the second part is undefined and the element itself is read.
      const [name, pseudo] = property!.split('::')
      // `getPropertyValue` also reads custom properties such as `--color-topic-search-join`. The
      // value has to be taken before the elements are removed, as a computed style is live and
      // goes empty with them.
      const value = getComputedStyle(element, pseudo && `::${pseudo}`).getPropertyValue(name!)
      outer.remove()
      return value
    },
    [around, classes, property],
  )

test('colours follow the theme of the page or dialog around them', async () => {
  const page = await openPhone()
  await addAllClasses(page)
  const cases = [
    // classes, property, light, dark, outside any theme
    ['bc-second', 'background-color', 'rgb(250, 250, 250)', 'rgb(30, 30, 36)', 'rgb(30, 30, 36)'],
    ['bc-f3', 'background-color', 'rgb(243, 243, 243)', 'rgb(48, 48, 53)', 'rgb(243, 243, 243)'],
    ['bcf', 'background-color', 'rgb(255, 255, 255)', 'rgb(25, 25, 31)', 'rgb(255, 255, 255)'],
    ['bc-f', 'background-color', 'rgb(255, 255, 255)', 'rgb(48, 48, 53)', 'rgb(255, 255, 255)'],
    ['bc-dc', 'background-color', 'rgb(220, 220, 220)', 'rgb(220, 220, 220)', 'rgb(220, 220, 220)'],
    ['c-orange', 'color', 'rgb(252, 148, 13)', 'rgb(255, 151, 198)', 'rgb(252, 148, 13)'],
    ['c-8c', 'color', 'rgb(140, 138, 141)', 'rgb(115, 117, 114)', 'rgb(140, 138, 141)'],
    ['round round-c-orange', 'border-top-color', 'rgb(245, 123, 103)', 'rgb(255, 190, 224)', 'rgb(245, 123, 103)'],
    ['first-text c-red', 'color', 'rgb(51, 51, 51)', 'rgb(238, 238, 238)', 'rgb(255, 0, 0)'],
    // A ready-made control, whose colours are worked out from variables of its own.
    ['van-popup', 'background-color', 'rgb(255, 255, 255)', 'rgb(38, 38, 44)', 'rgb(255, 255, 255)'],
    ['', '--color-topic-search-join', '#f57b66', '#d97cb2', ''],
  ] as const
  for (const [classes, property, light, dark, outside] of cases) {
    // Five surroundings for each row: a page and a dialog in light, the same two in dark, and
    // none. A row's light and dark values are therefore each expected twice.
    const values = await Promise.all(
      ['c-page light', 'c-page-dialog light', 'c-page dark', 'c-page-dialog dark', ''].map(around =>
        computed(page, around, classes, property),
      ),
    )
    // The last row has no classes, so its property names it in a failure.
    expect(values, classes || property).toEqual([light, light, dark, dark, outside])
  }
  // Only a dark page inverts this icon; a dark dialog leaves it as it is.
  expect(await computed(page, 'c-page dark', 'zov-icon zov-icon-tongxunlu', 'filter')).toBe('invert(1)')
  expect(await computed(page, 'c-page-dialog dark', 'zov-icon zov-icon-tongxunlu', 'filter')).toBe('none')
})

test('a class with a number gives its length, and the later family wins', async () => {
  const page = await openPhone()
  // Half a CSS pixel for each unit.
  await page.setViewportSize({ width: 375, height: 800 })
  await addAllClasses(page)
  // At half a pixel per unit `w24` gives 12px, while `mr68` keeps its full 68px. In `pt20 p10` the
  // result is 10px, half of 20, so the single side wins over the shorthand; `marginLR10 m2`
  // likewise gives 5px and not 1px. The order of names within a class attribute has no influence
  // on this.
  const cases = {
    w24: ['width', '12px'],
    w100v: ['width', '375px'],
    'ml-52': ['margin-left', '-26px'],
    'por z-1': ['z-index', '1'],
    mr68: ['margin-right', '68px'],
    opacity8: ['opacity', '0.8'],
    'pt20 p10': ['padding-top', '10px'],
    'marginLR10 m2': ['margin-right', '5px'],
    font12rem: ['font-size', '192px'],
    'icon-fanhui': ['content::before', '"\ue60a"'],
    'iconfont ff-zcool-kuaile-400': ['font-family', 'iconfont'],
    'zov-icon': ['width', '16px'],
  }
  for (const [classes, [property, value]] of Object.entries(cases))
    expect(await computed(page, '', classes, property!), classes).toBe(value)
})

test('icons and text fonts are there to be drawn', async () => {
  const page = await openPhone()
  // `load` resolves to the faces that match the family and the given characters, and to an empty
  // list when no face is declared. The two entries expected below thus also prove that both fonts
  // are declared.
  const loaded = await page.evaluate(async () => {
    const fonts = await Promise.all([
      document.fonts.load('16px iconfont', '\ue60a'),
      document.fonts.load("16px 'zcool-kuaile-400'", '云'),
    ])
    return fonts.flat().map(font => font.status)
  })
  expect(loaded).toEqual(['loaded', 'loaded'])
})

test('two fingers do not zoom the app as a whole', async () => {
  // `isMobile` makes the browser heed the page's viewport tag, as a phone does.
  const page = await openPhone('', { isMobile: true })
  await page.getByRole('button').first().waitFor()
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', apart?: number) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: apart ? [-apart, apart].map((by, id) => ({ id, x: 195 + by, y: 150 })) : [],
    })
  await touch('touchStart', 20)
  // The fingers move apart evenly around x = 195, from 175 and 215 to 35 and 355. Their distance
  // grows from 40 to 320 px, enough to zoom a page that allows it.
  for (let apart = 30; apart <= 160; apart += 10) await touch('touchMove', apart)
  await touch('touchEnd')
  expect(await page.evaluate(() => visualViewport!.scale)).toBe(1)
})
