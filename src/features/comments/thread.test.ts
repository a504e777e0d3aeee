import { expect, it } from 'vitest'
import type { PostReply } from '@/api/records/post'
import { createThread } from './thread'

const reply = (id: number) => ({ id: String(id) }) as PostReply

/** A back end with so many answers, which refuses the pages that are named by their cursors. */
function threadOf(count: number, refused: string[] = []) {
  const comment = { id: 'c', replyCount: count } as PostReply
  const asked: string[] = []
  const thread = createThread(comment, async ({ lastSortKey, pageSize }) => {
    asked.push(`${lastSortKey || 0}+${pageSize}`)
    if (refused.includes(lastSortKey)) {
      refused.splice(refused.indexOf(lastSortKey), 1)
      throw new Error('refused')
    }
    const from = Number(lastSortKey)
    const dataList = Array.from({ length: Math.min(pageSize, count - from) }, (_, index) => reply(from + index + 1))
    const next = from + dataList.length
    return { dataList, extData: { lastSortKey: String(next), hasMore: next < count ? 1 : 0 } }
  })
  const shown = () => thread.replies.value.map(({ id }) => id).join('')
  return { comment, thread, asked, shown, answer: () => count++ }
}

it('shows two answers, more of them on demand, and folds them without asking again', async () => {
  const { thread, asked, shown } = threadOf(7)
  await thread.begin()
  expect([shown(), thread.canUnfold.value, thread.canFold.value]).toEqual(['12', true, false])
  await thread.unfold()
  expect([shown(), thread.canUnfold.value, thread.canFold.value]).toEqual(['1234567', false, true])
  thread.fold()
  expect([shown(), thread.canUnfold.value]).toEqual(['12', true])
  await thread.unfold()
  expect(shown()).toBe('1234567')
  expect(asked).toEqual(['0+2', '2+5'])
})

it('asks again for a page that has failed, the first one too', async () => {
  const { thread, shown } = threadOf(4, ['', '2'])
  await thread.begin()
  expect([shown(), thread.canUnfold.value]).toEqual(['', true])
  await thread.unfold()
  await thread.unfold()
  expect([shown(), thread.canUnfold.value]).toEqual(['12', true])
  await thread.unfold()
  expect(shown()).toBe('1234')
})

it('shows an own answer at the end at once, and once only when the reading comes to it', async () => {
  const { comment, thread, shown } = threadOf(4)
  await thread.begin()
  thread.add(reply(4))
  expect(shown()).toBe('124')
  await thread.unfold()
  expect(shown()).toBe('1234')
  thread.remove(reply(4))
  comment.replyCount--
  expect([shown(), thread.canFold.value]).toEqual(['123', true])
})

it('shows what others have answered since to whoever has read it to its end', async () => {
  const { comment, thread, shown, answer } = threadOf(2)
  await thread.begin()
  answer()
  comment.replyCount++
  await thread.renew()
  expect(shown()).toBe('123')
})
