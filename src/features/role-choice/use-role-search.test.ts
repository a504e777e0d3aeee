/*
 * Tests the search with fake timers and a back end that answers only when told to. `asked` records
 * the words of each request, and `answers` holds one resolver per request in the same order, so a
 * test can let a later request finish first. Each test gets its own effect scope, whose stop ends
 * the pending timer and the watcher.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { userApi } from '@/api'
import type { Role } from '@/api/records/role'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { useRoleSearch } from './use-role-search'

const asked: string[] = []
let answers: ((name: string) => void)[]
let search: ReturnType<typeof useRoleSearch>
let scope: ReturnType<typeof effectScope>

beforeEach(() => {
  vi.useFakeTimers()
  asked.length = 0
  answers = []
  storage.clear()
  vi.spyOn(userApi, 'queryRoleListV2').mockImplementation(args => {
    asked.push(String(args!.keywords))
    return new Promise(resolve =>
      answers.push(name => {
        const dataList = [{ id: name, name } as Role]
        resolve({ code: 200, message: '', data: { dataList, pageNum: 1, totalNum: 1 } })
      }),
    )
  })
  scope = effectScope()
  search = scope.run(() => useRoleSearch(() => {}))!
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('asks once for what is typed without a pause, and for nothing that was taken back', async () => {
  // Typed at 0, 200 and 400 ms, each text cancels the wait of the one before. Only the last timer,
  // due at 700, fires before the clock reaches 800.
  for (const text of ['孙', '孙悟', ' 孙悟空 ']) {
    search.keyword.value = text
    await vi.advanceTimersByTimeAsync(200)
  }
  await vi.advanceTimersByTimeAsync(200)
  // Both changes come in one tick, so the second must cancel the first one's timer at once.
  search.keyword.value = '猪'
  search.keyword.value = '  '
  await vi.advanceTimersByTimeAsync(1000)
  expect(asked).toEqual(['孙悟空'])
})

it('shows the answer to the newest words, however late an older one comes', async () => {
  search.search('孙悟空')
  search.search('猪八戒')
  // The newer request is answered first; the older answer that follows must not replace it.
  answers[1]!('猪八戒')
  answers[0]!('孙悟空')
  await vi.advanceTimersByTimeAsync(0)
  expect(search.results.items.value.map(({ name }) => name)).toEqual(['猪八戒'])
})

it('remembers the last ten searches once each, and survives a damaged history', () => {
  for (const text of ['旧', ...'一二三四五六七八九十', '三', ' ']) search.search(text)
  search.restart()
  // 旧 falls out as the eleventh entry, the repeated 三 moves to the front instead of standing
  // twice, and the blank search leaves no trace.
  expect(search.history.value.join('')).toBe('三十九八七六五四二一')
  storage.set(ownKey`role_search_history_${''}`, [7, '灯', null])
  search.restart()
  expect(search.history.value).toEqual(['灯'])
})
