import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { userApi } from '@/api'
import { createForm } from './form'
import { useWorkSuggest } from './use-work-suggest'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const works = ['西游记', '西游记后传'].map((name3, index) => ({
  id3: `w${index}`,
  name3,
  level1Id: 'a',
  level1Name: '国风古典',
  level2Id: 'k',
  level2Name: '四大名著',
}))

it.each([
  ['takes a known work that was typed in full', '西游记 ', null, { workId: 'w0', category: { id: 'a' } }],
  ['leaves a part of a name alone', '西游', null, { workId: '', category: null }],
  ['leaves a work on the shelf that was chosen for it', '西游记', { id: 'b', name: '异域' }, { category: { id: 'b' } }],
])('%s', async (_, word, category, expected) => {
  vi.spyOn(userApi, 'searchLevel3Category').mockResolvedValue({ data: { dataList: works } } as any)
  const form = reactive(createForm())
  let suggest!: ReturnType<typeof useWorkSuggest>
  mount({ setup: () => void (suggest = useWorkSuggest(form, 1)), render: () => null })
  suggest.type(word)
  form.category = category
  await vi.advanceTimersByTimeAsync(1000)
  expect(form).toMatchObject({ work: word, ...expected })
})
