import { afterEach, expect, it, vi } from 'vitest'
import { createTestWorld } from './test-device'

afterEach(() => void vi.useRealTimers())

it('goes on when regular work fails', () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const { world, lines, close } = createTestWorld()
  world.database.run('drop table avatarReviews')
  vi.advanceTimersByTime(60_000)
  expect(lines.join()).toContain('no such table: avatarReviews')
  close()
})
