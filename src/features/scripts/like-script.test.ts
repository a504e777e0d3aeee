import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { scriptApi } from '@/api'
import type { Story } from '@/api/records/script'
import { toggleScriptLike } from './like-script'

it('takes a double tap for one like', () => {
  setActivePinia(createPinia())
  const like = vi.spyOn(scriptApi, 'thumblikeStory').mockReturnValue(new Promise(() => {}))
  const story = { id: 's1', isLiked: false, totalLikeCount: 3 } as Story
  toggleScriptLike(story)
  toggleScriptLike(story)
  expect([story.isLiked, story.totalLikeCount, like.mock.calls.length]).toEqual([true, 4, 1])
})
