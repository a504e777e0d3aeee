import type { Planet } from '@/api/records/planet'
import type { PostCollection } from '@/api/records/post'
import { ownKey, type OwnKey } from '@/base/storage-keys'
import { storage } from '@/host/storage'
import type { SavedMedia } from './use-post-media'

/** A post as it is being written, apart from its pictures. */
export interface PostForm {
  text: string
  topics: { topic: string }[]
  /** A `PostType` code. */
  type: number
  planet: Pick<Planet, 'id' | 'name'>
  /** Of the role that posts; empty for none. */
  collection: Pick<PostCollection, 'id' | 'title'>
  copyable: boolean
  isSyncMy: boolean
  secret: boolean
  isApplyGood: boolean
}

/** What the device keeps of it. */
export interface PostDraft {
  form: PostForm
  /** The roles that its text mentions, in their order. */
  mentions: string[]
  media: Partial<SavedMedia>[]
  /** Who was going to post it: another role has another planet and other collections. */
  userRoleId: string
}

/** What an older app has left in the storage, once. */
export function takeOlderDraft(userId: string, subject: string): Partial<PostDraft> {
  const [text, mentions, media, rest] = ['post-text-draft', 'post-at-draft', 'post-media-draft', 'post-rest-draft'].map(
    part => ownKey`${part}${userId}${subject && `-${subject}`}`,
  ) as [OwnKey, OwnKey, OwnKey, OwnKey]
  const { form, userRoleId } = storage.record(rest)
  const older = form && {
    form: { ...form, text: storage.get(text) || '' },
    userRoleId,
    mentions: storage.list<string>(mentions),
    media: storage.list<SavedMedia>(media),
  }
  for (const key of [text, mentions, media, rest]) storage.remove(key)
  return older ?? {}
}
