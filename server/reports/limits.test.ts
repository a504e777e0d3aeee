import { afterAll, expect, it } from 'vitest'
import { reportRows } from '@/api/operations/reports'
import { createTestWorld } from '../test-device'

const world = createTestWorld()
afterAll(() => world.close())
const rows = (table: string) =>
  world.world.database.one<{ count: number }>(`select count(*) as count from ${table}`)!.count

it('takes so many letters a day from an account, and goes on hearing others', async () => {
  const [busy, other] = [await world.logIn('13800000001'), await world.logIn('13800000002')]
  const letter = { content: '打不开', imgs: [], systemInfo: {} }
  const answers = new Set<string>()
  for (let letters = 0; letters < 40; letters++) {
    answers.add((await busy.call(reportRows.submitFeedback, letter)).message)
  }
  expect([[...answers], rows('feedback')]).toEqual([['', '今天提交的次数太多了，请明天再来'], 30])
  expect((await other.call(reportRows.submitFeedback, letter)).message).toBe('')
})

it('lets nobody fill the disk by what apps tell of themselves, signed in or not', async () => {
  const stranger = world.device('', '192.0.2.66')
  const event = { event: 'Feed_View', more: 'a'.repeat(9900) }
  for (let events = 0; events < 220; events++) await stranger.call(reportRows.eventInfo, event)
  const kept = rows('usageEvents')
  expect(kept).toBeLessThan(220)
  await world.device('', '192.0.2.1').call(reportRows.eventInfo, event)
  expect(rows('usageEvents')).toBe(kept + 1)
})
