import type { Locator } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { pageInFront, useBrowser } from './browser'
import { fillFeeds } from './long-feeds'
import { useFreshServices } from './use-fresh-services'

const { openPhone } = useBrowser()
const services = useFreshServices()
beforeAll(() => fillFeeds(services))

/** The posts that lie on the screen, by id, each with its words; those that are not drawn are missing. */
const postsOn = (feed: Locator) =>
  feed.evaluate(area => {
    const { top, bottom } = area.getBoundingClientRect()
    const isOn = (element: Element) => {
      const place = element.getBoundingClientRect()
      return place.height > 0 && place.top < bottom - 1 && place.bottom > top + 1
    }
    const holes = [...area.querySelectorAll('.post-placeholder, .is-empty, .room')].filter(isOn).length
    const posts = [...area.querySelectorAll<HTMLElement>('article')].filter(isOn)
    return { holes, texts: posts.map(post => [post.dataset.post!, post.querySelector('.content')?.textContent ?? '']) }
  })

/** By so many px at a time, until nothing moves any more or `isDone`. */
async function scroll(feed: Locator, step: number, isDone: () => boolean | Promise<boolean>) {
  while (!(await isDone())) await feed.evaluate((area, top) => area.scrollBy(0, top), step)
}
const isAtTop = (feed: Locator) => () => feed.evaluate(area => area.scrollTop === 0)

test('a feed of hundreds of posts is whole wherever one reads, with every like that was given on the way', async () => {
  const page = await openPhone('pages/star/star-home', { address: services.address, as: '13800000003' })
  // Whoever has read ten posts is reminded to like some.
  await page.addLocatorHandler(page.getByText('觉得不错就点点赞'), guide => guide.click())
  const feed = pageInFront(page, 'pages/star/star-home').locator('.feed-list:visible')
  await feed.locator('article').first().waitFor()

  const first = (await postsOn(feed)).texts
  const liked = feed.locator(`[data-post="${first[0]![0]}"]`).getByRole('button', { name: '点赞' })
  const likes = Number(await liked.innerText())
  await liked.click()
  await expect.poll(async () => Number(await liked.innerText())).toBe(likes + 1)

  let read = 0
  page.on('response', async response => {
    if (/post\/listV2/.test(response.url())) read += (await response.json()).data.dataList.length
  })
  await scroll(feed, 2000, () => read > 300)
  for (let rest = 0; rest < 5; rest++) {
    await feed.evaluate(area => area.scrollBy(0, -area.scrollTop / 2))
    await expect.poll(async () => (await postsOn(feed)).holes).toBe(0)
    expect((await postsOn(feed)).texts.length).toBeGreaterThan(0)
  }
  await feed.evaluate(area => area.scrollTo(0, 0))
  await expect.poll(async () => (await postsOn(feed)).texts).toEqual(first)
  expect(Number(await liked.innerText())).toBe(likes + 1)
})

test('the feed of friends draws what is near the screen, and leaves the room of all else', async () => {
  const page = await openPhone('pages/my/my-friendCircle', { address: services.address, as: '13800000005' })
  const feed = pageInFront(page, 'pages/my/my-friendCircle').locator('.feed-list')
  await feed.locator('article').first().waitFor()
  const first = (await postsOn(feed)).texts
  await scroll(feed, 1500, async () => (await feed.locator('.loading-block, .is-empty').count()) > 40)
  await expect.poll(() => feed.locator('article').count()).toBeLessThan(20)
  await expect.poll(async () => (await postsOn(feed)).holes).toBe(0)
  expect((await postsOn(feed)).texts.length).toBeGreaterThan(0)
  await scroll(feed, -1500, isAtTop(feed))
  await expect.poll(async () => (await postsOn(feed)).texts).toEqual(first)

  // What was measured of one list says nothing of the next.
  await feed.evaluate(area => area.scrollTo(0, 8000))
  await page.getByRole('tab', { name: '特别关注' }).click()
  await page.getByRole('tab', { name: '全部好友' }).click()
  await expect.poll(async () => (await postsOn(feed)).texts).toEqual(first)
})
