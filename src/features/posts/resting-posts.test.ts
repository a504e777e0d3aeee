/*
 * Runs useRestingPosts and usePostListSync over the same 200 posts, to see that a post stripped to
 * save memory still takes in events and is whole again when the reader comes near. The second test
 * makes the device fail, so that the posts have to come from the back end.
 */
import { mount } from '@vue/test-utils'
import { ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { starApi } from '@/api'
import type { Post } from '@/api/records/post'
import { events } from '@/host/events'
import { files } from '@/host/files'
import { useRestingPosts } from './resting-posts'
import { usePostListSync } from './use-post-sync'

const postOf = (index: number) =>
  ({
    id: `${index}`,
    content: `text ${index}`,
    userRole: { id: 'a', roleName: 'A' },
    isLike: 0,
    likeCount: 3,
    fansStatus: 1,
  }) as Post

/** A feed of 200 posts whose reader has gone on to one of the last. */
async function readFeed() {
  const items = ref(Array.from({ length: 200 }, (_, index) => postOf(index)))
  let resting!: ReturnType<typeof useRestingPosts>
  const feed = mount({
    setup() {
      usePostListSync({ items } as never)
      resting = useRestingPosts(() => items.value)
    },
    render: () => null,
  })
  const write = vi.spyOn(files, 'write')
  // From 150, places 20 to 89 are far enough to rest; they go in batches of 20, beginning with 20
  // to 39.
  resting.reach(150)
  await vi.waitFor(() => expect(write).toHaveBeenCalled())
  await write.mock.results[0]!.value
  return { items, resting, feed }
}

it('lets go of posts far from the reader, and has them back with what has happened since', async () => {
  const { items, resting } = await readFeed()
  // Place 5 stays as one of the first 20, and 150 is where the reader is.
  expect([5, 25, 150].map(place => items.value[place]!.content)).toEqual(['text 5', undefined, 'text 150'])
  // Both events reach post 25 while it has little more than its id and its author's id.
  events.emit('DONE_POST_DETAIL_THUMB', { ...postOf(25), isLike: 1, likeCount: 4 })
  events.emit('followStatusChanged', { userRoleId: 'a', action: 'follow' })

  // Looks at places 18 to 41, which takes in the resting batch of post 25.
  resting.reach(30)
  await vi.waitFor(() => expect(resting.isResting(items.value[25]!)).toBe(false))
  expect(items.value[25]).toMatchObject({ content: 'text 25', isLike: 1, likeCount: 4, mutualFollowStatus: 1 })
  expect(items.value[25]!.userRole.roleName).toBe('A')
  // Nobody liked this one, so its like and count come from the stored record.
  expect(items.value[26]).toMatchObject({ content: 'text 26', isLike: 0, likeCount: 3 })
})

it('asks the back end for posts that the device has lost', async () => {
  const { items, resting } = await readFeed()
  // A failed read counts as empty text, upon which each post of the batch is asked for by id.
  vi.spyOn(files, 'read').mockRejectedValue(new Error('gone'))
  vi.spyOn(starApi, 'queryPostDetailV2').mockImplementation((async ({ postId }: { postId: string }) => ({
    data: { postDetail: postOf(Number(postId)) },
  })) as never)
  resting.reach(30)
  await vi.waitFor(() => expect(items.value[25]!.content).toBe('text 25'))
})
