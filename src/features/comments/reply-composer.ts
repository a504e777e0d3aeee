import type { Planet } from '@/api/records/planet'
import type { PostReply } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'

interface Outcome {
  text: string
  /** The role that speaks. */
  userRoleId: string
  extra: { userRole: UserRole }
}

export interface SubmittedReply extends Outcome {
  submit: true
  /** Of the draft. */
  requestId: string
  /** A `FromRoleType`: in character or out of it. */
  roleType: number
  /** One picture at most. */
  replyImgList: string[]
  /** In the order of the mentions in the text. */
  atUserRoleIdList: string[]
}

export type ReplyComposerResult = SubmittedReply | (Outcome & { submit: false })

export interface ReplyComposerOptions {
  /** What the field begins with; mentions in it count. */
  text?: string
  /** Names what is answered, such as "post-12": what is written and not sent waits there for the next time. */
  target?: string
  /** The comment that is answered; nothing for a comment on the post itself. */
  replyData?: { userRoleFrom?: Pick<PostReply['userRoleFrom'], 'roleName'> } | null
  confirmText?: string
  placeholder?: string
  allowEmpty?: boolean
  /** Only roles of this planet are offered to speak. */
  planetInfo?: Pick<Planet, 'id'> | null
  /** Who speaks; the current role unless given. */
  roleInfo?: UserRole | null
  /** Sends the reply. The composer stays open, with all that was written, until this has succeeded. */
  send?: (reply: SubmittedReply) => Promise<unknown>
}

/** What `reply-edit-modal` offers to whoever holds a reference to it. */
export interface ReplyComposer {
  clickShow(options: ReplyComposerOptions): Promise<ReplyComposerResult>
  /** Without sending. */
  close(): void
}
