import type { ChatRow } from '@/messages/chat-row'

/** What every view of a message gets. `readRow(chat).message` is what the message says: its payload, its `extra`. */
export interface MessageViewProps {
  chat: ChatRow
  /** On the right side. */
  isMe?: boolean
  /** Among messages that are made into a picture. */
  isInPreviewPic?: boolean
}

/** A community term that was tapped, with its explanation. */
export interface Term {
  show: true
  title: string
  description: string
}

/** An act of a staged story, to be read as a whole. */
export interface ShownAct {
  actLabel: string
  actTitle: string
  actContent: string
}

/** What a tap inside a message asks its page to do. */
export interface MessageActs {
  openShuyuPopup: [term: Term]
  clickImage: [address: string]
  showImmersionDetail: [act: ShownAct]
}

/** Views tell it in one event, so that rows can hand on what they do not know. */
export type MessageAct = { [Name in keyof MessageActs]: [name: Name, ...MessageActs[Name]] }[keyof MessageActs]
