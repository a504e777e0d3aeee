import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { phone } from '@/host/phone'
import { fetchForHome } from './fetch-ahead'

const { preload } = vi.hoisted(() => ({ preload: vi.fn(async (_path: string) => {}) }))
vi.mock('@/host/pages', async original => ({ ...(await original<object>()), pages: { preload } }))
vi.mock('@/host/media', () => ({ imageInfo: async () => {} }))
vi.mock('@/host/release', () => ({ fetchAhead: async () => {} }))

test('pages that are fetched ahead wait for a lost network, and the one that was on its way comes again', async () => {
  preload.mockImplementation(async path => void (path.endsWith('star-post-detail') && phone.network.emit('none')))
  void fetchForHome()
  await flushPromises()
  const [lost] = preload.mock.lastCall!
  expect(lost).toBe('pages/star/star-post-detail')

  preload.mockReset()
  phone.network.emit('wifi')
  await flushPromises()
  const fetched = preload.mock.calls.map(([path]) => path)
  expect(fetched[0]).toBe(lost)
  expect(fetched).toContain('pages/chat/chat-c2c')
})
