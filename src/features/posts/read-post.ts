import { starApi } from '@/api'
import { quietly } from '@/api/quietly'
import type { Post } from '@/api/records/post'
import { isFinalRefusal } from '@/components/controls/use-record'
import { events } from '@/host/events'

/** A post as it stands now. Nothing where it can't be had: whatever shows one that has gone hears so. */
export async function readPost(id: string): Promise<Post | undefined> {
  try {
    const { data } = await quietly(() => starApi.queryPostDetail({ id, requestSource: 1 }))
    return data
  } catch (failure) {
    if (isFinalRefusal(failure)) events.emit('POST_GONE', id)
    return undefined
  }
}
