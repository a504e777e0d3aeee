import type { Planet } from '@/api/records/planet'
import type { PostCollection } from '@/api/records/post'
import { storage } from '@/host/storage'
import { mentionedRoles, readMentions } from '@/features/comments/mentions'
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

/** What was sent last, and under which id: sent again after a lost answer, it is still one post. */
export interface SentPost {
  requestId: string
  body: string
}

export interface Draft {
  form: PostForm
  /** Who was going to post it: another role has another planet and other collections. */
  userRoleId: string
  media: Partial<SavedMedia>[]
  sent?: SentPost
}

const parts = { text: 'post-text-draft', mentions: 'post-at-draft', media: 'post-media-draft', rest: 'post-rest-draft' }

/**
 * The draft of an account. An edited post and one about a card have their own, named by `subject`: neither touches what the
 * user writes for a new one.
 */
export function draftOf(userId: string, subject = '') {
  const key = (part: keyof typeof parts) => `${parts[part]}${userId}${subject && `-${subject}`}`

  return {
    read(): Draft | undefined {
      const { form, ...rest } = storage.record(key('rest')) as Partial<Omit<Draft, 'media'>>
      const text: string = storage.get(key('text')) || ''
      const media = storage.list<SavedMedia>(key('media'))
      // The page was looked at, no more.
      if (!form || !(text.trim() || media.length || form.topics.length)) return undefined
      return {
        userRoleId: '',
        ...rest,
        form: { ...form, text: readMentions(text, storage.list(key('mentions'))) },
        media,
      }
    },

    write({ form: { text, ...form }, media, ...rest }: Draft) {
      storage.set(key('text'), text)
      storage.set(key('mentions'), mentionedRoles(text))
      storage.set(key('media'), media)
      storage.set(key('rest'), { form, ...rest })
    },

    clear: () => Object.keys(parts).forEach(part => storage.remove(key(part as keyof typeof parts))),
  }
}
