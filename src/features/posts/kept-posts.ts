import type { Post } from '@/api/records/post'
import { ownKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import { useUserStore } from '@/stores/user'

/** The feeds that were read last: a page of one is some 30 kB. */
const MOST_FEEDS = 4

interface KeptFeed {
  name: string
  posts: Post[]
}

const key = () => ownKey`${useUserStore().user.id}_keptFeeds`
/** Every role sees its own likes and follows. */
const ownName = (name: string) => `${useUserStore().userRole.id} ${name}`

/** The first posts of a feed, as the current role has last seen them. */
export const keptPosts = (name: string) =>
  storage.list<KeptFeed>(key()).find(feed => feed.name === ownName(name))?.posts ?? []

export function keepPosts(name: string, posts: Post[]) {
  const others = storage.list<KeptFeed>(key()).filter(feed => feed.name !== ownName(name))
  storage.set(key(), [{ name: ownName(name), posts }, ...others].slice(0, MOST_FEEDS))
}
