import { afterEach, beforeEach, expect, it } from 'vitest'
import { systemRows } from '@/api/operations/system'
import { signCosPostPolicy } from '@/api/upload/policy'
import { createTestWorld } from './test-device'

let world: ReturnType<typeof createTestWorld>
beforeEach(() => void (world = createTestWorld()))
afterEach(() => world.close())

const key = 'test/chat/file_1.png'

it.each([
  ['a signed form', {}, {}, 204],
  ['a form signed for another key', {}, { key: 'test/chat/file_2.png' }, 403],
  ['a form signed with a secret of its own', { tmpSecretKey: 'mine' }, {}, 403],
  ['credentials whose end was moved', { tmpSecretId: '9999999999-u1' }, {}, 403],
  ['a key that leaves the folder', {}, { key: 'test/../../file_1.png' }, 400],
  ['a page instead of a picture', {}, { key: 'test/chat/file_1.html' }, 400],
])('answers %s', async (_, credentials, fields, status) => {
  const { data } = await (await world.logIn('13800000001')).call(systemRows.getUploadToken)
  const form = new FormData()
  const signed = { ...signCosPostPolicy({ ...data, ...credentials }, key), ...fields }
  for (const [name, value] of Object.entries(signed)) form.set(name, value)
  form.set('file', new File(['picture'], 'a.png'))
  const answer = await world.http.request('/media', { method: 'POST', body: form })
  expect(answer.status).toBe(status)

  const stored = await world.http.request(`/media/${key}?imageMogr2/thumbnail/96x`)
  expect(stored.status === 200 && (await stored.text())).toBe(status === 204 && 'picture')
})
