import sharp from 'sharp'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { systemRows } from '@/api/operations/system'
import { signCosPostPolicy } from '@/api/upload/policy'
import { createTestWorld } from '../test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const key = 'test/chat/file_1.png'

async function upload(content: BlobPart, key: string, credentials = {}, fields: Record<string, string> = {}) {
  const { data } = await (await world.logIn('13800000001')).call(systemRows.getUploadToken)
  const form = new FormData()
  const signed = { ...signCosPostPolicy({ ...data, ...credentials }, key), ...fields }
  for (const [name, value] of Object.entries(signed)) form.set(name, value)
  form.set('file', new File([content], 'a.png'))
  return (await world.http.request('/media', { method: 'POST', body: form })).status
}

it.each([
  ['a signed form', {}, {}, 204],
  ['a form signed for another key', {}, { key: 'test/chat/file_2.png' }, 403],
  ['a form signed with a secret of its own', { tmpSecretKey: 'mine' }, {}, 403],
  ['credentials whose end was moved', { tmpSecretId: '9999999999-u1' }, {}, 403],
  ['a key that leaves the folder', {}, { key: 'test/../../file_1.png' }, 400],
  ['a page instead of a picture', {}, { key: 'test/chat/file_1.html' }, 400],
])('answers %s', async (_, credentials, fields, status) => {
  expect(await upload('picture', key, credentials, fields)).toBe(status)
  const stored = await world.http.request(`/media/${key}?imageMogr2/thumbnail/96x`)
  expect(stored.status === 200 && (await stored.text())).toBe(status === 204 && 'picture')
})

it('keeps a file as it came first, whoever sends another one under its address', async () => {
  const statuses = [await upload('picture', key), await upload('picture', key), await upload('another', key)]
  expect(statuses).toEqual([204, 204, 409])
  expect(await (await world.http.request(`/media/${key}`)).text()).toBe('picture')
})

it.each([
  ['thumbnail/300x', 'jpeg', 300, 225],
  ['thumbnail/160x160%3E', 'jpeg', 160, 120],
  ['thumbnail/9000x', 'jpeg', 1600, 1200],
  ['format/webp/quality/80/ignore-error/1', 'webp', 1600, 1200],
  ['format/jpg/size-limit/100k!', 'jpeg', 1080, 810],
])('serves a photo as %s', async (instructions, format, width, height) => {
  const noise = { type: 'gaussian', mean: 128, sigma: 20 } as const
  const photo = sharp({ create: { width: 1600, height: 1200, channels: 3, background: 'red', noise } })
  await upload(new Uint8Array(await photo.blur(1.5).jpeg().toBuffer()), 'test/chat/photo.jpg')
  const answer = await world.http.request(`/media/test/chat/photo.jpg?imageMogr2/${instructions}`)
  expect(answer.headers.get('Content-Type')).toBe(`image/${format}`)
  const content = await answer.arrayBuffer()
  expect(await sharp(content).metadata()).toMatchObject({ format, width, height })
  if (instructions.includes('100k')) expect(content.byteLength).toBeLessThan(100 * 1024)
})

it('hands out no more of a picture than phones can hold, however small its file', async () => {
  const flat = (width: number, height: number) => sharp({ create: { width, height, channels: 3, background: 'red' } })
  const shown = async (width: number, height: number) => {
    const key = `test/chat/${width}.png`
    expect(await upload(new Uint8Array(await flat(width, height).png().toBuffer()), key)).toBe(204)
    const answer = await world.http.request(`/media/${key}?imageMogr2/format/webp/quality/100/ignore-error/1`)
    return sharp(await answer.arrayBuffer()).metadata()
  }
  expect(await shown(6000, 6000)).toMatchObject({ width: 4096, height: 4096 })
  expect(await shown(100, 20_000)).toMatchObject({ format: 'webp' })
  expect(await upload(new Uint8Array(await flat(6000, 6000).gif().toBuffer()), 'test/chat/moving.gif')).toBe(413)
})
