import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { starApi } from '@/api'
import { useTopicSearch } from './use-topic-search'

beforeEach(() => {
  vi.useFakeTimers()
  return () => void vi.useRealTimers()
})

it('suggests topics for the newest word alone, and none once it has been searched for', async () => {
  let topics!: ReturnType<typeof useTopicSearch>
  mount({ setup: () => void (topics = useTopicSearch()), render: () => null })
  const answers: Record<string, () => void> = {}
  vi.spyOn(starApi, 'suggestTopic').mockImplementation(
    args =>
      new Promise(resolve => {
        answers[args!.keyword as string] = () => resolve({ data: [{ topic: `${args!.keyword}一题` }] } as never)
      }),
  )
  vi.spyOn(starApi, 'searchPost').mockResolvedValue({ data: [] } as never)
  const type = async (text: string) => {
    topics.text.value = text
    await vi.advanceTimersByTimeAsync(300)
  }
  await type('今')
  await type('今日')
  answers['今日']!()
  answers['今']!()
  await vi.advanceTimersByTimeAsync(0)
  expect(topics.suggestions.value).toEqual(['今日一题'])

  await type('今夜')
  topics.search('今夜')
  answers['今夜']!()
  await vi.advanceTimersByTimeAsync(300)
  expect([topics.suggestions.value, topics.searched.value]).toEqual([[], '今夜'])
  topics.leaveResults()
  answers['今夜']!()
  await vi.advanceTimersByTimeAsync(0)
  expect([topics.suggestions.value, topics.searched.value]).toEqual([['今夜一题'], ''])
  topics.search('今夜')
  await type('今')
  expect(topics.searched.value).toBe('')
})
