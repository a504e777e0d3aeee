import { expect, it } from 'vitest'
import { routes, tabBarSettings } from './routes'

const views = Object.keys(import.meta.glob('../pages/**/*.vue')).map(file => file.slice('../'.length, -'.vue'.length))
const paths = routes.map(({ path }) => path)

it('leads to every page, and nowhere else', () => {
  const pages = views.filter(view => view.split('/').length === 3)
  expect(pages.filter(page => !paths.includes(page))).toEqual([])
  expect(paths.filter(path => !views.includes(path))).toEqual([])
})

it('has the pages of the tab bar in their order', () => {
  const tabs = tabBarSettings.items.map(({ page }) => routes.find(({ path }) => path === page)?.tab)
  expect(tabs).toEqual([0, 1, 2, 3])
})
