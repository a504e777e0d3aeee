import { Hono } from 'hono'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { smallContent } from './small-content'

const host = new Hono().get('/content/*', smallContent('public'))

it('hands out a portrait small enough for a list', async () => {
  const answer = await host.request('/content/portraits/sun-wukong.webp?imageMogr2/thumbnail/384x')
  expect(answer.headers.get('Content-Type')).toBe('image/webp')
  const content = await answer.arrayBuffer()
  expect(await sharp(content).metadata()).toMatchObject({ width: 384, height: 384 })
  expect(content.byteLength).toBeLessThan(12 * 1024)
})

it.each(['/content/portraits/sun-wukong.webp', '/content/..%2F..%2Fart/sheet.png?imageMogr2/thumbnail/96x'])(
  'leaves %s to others',
  async address => expect((await host.request(address)).status).toBe(404),
)
