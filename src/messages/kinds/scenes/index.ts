import { tableOf } from '@/base/table-of'
import type { KindMessage, MessageKind } from '../../kind'
import { line } from '../wording'

/** An act of a staged scene. */
export interface ActExtra {
  orderNum: number
  actTitle: string
  /** The narration. */
  actContent: string
}

const numerals = '一二三四五六七八九十'
export const actLabel = (number: number) => `第${numerals[number - 1] ?? number}幕`

/** What quotes and searches have of an act. */
export const actWords = ({ actTitle = '', actContent = '' }: Partial<ActExtra>) => `${actTitle}\n${actContent}`

/** The back end tells it in the name of who proposed the act, once the other has agreed. */
export const act: MessageKind<ActExtra> = {
  sentBy: 'back end',
  stays: true,
  preview: '[沉浸模式剧幕消息]',
  words: actWords,
  line: null,
  allows: ['quote', 'revoke'],
  label: null,
  groupList: null,
}

/** What the two players agree on, in the order in which a story comes to it. */
export const proposals = ['start', 'nextAct', 'end'] as const
export type Proposal = (typeof proposals)[number]

/** What somebody does, as `situationType` has it. That of a proposal is the number of the first, to be counted on from. */
export const SceneEvent = {
  OPENED: 1,
  ENTERED: 2,
  LEFT: 3,
  EDITING: 4,
  EDITED: 5,
  PROPOSED: 6,
  ACCEPTED: 9,
  REFUSED: 12,
  UNANSWERED: 15,
} as const

export const proposalEvent = (event: number, proposal: Proposal) => event + proposals.indexOf(proposal)

/** Some of it only the open chat needs to know. */
const events: Record<string, { text: string; stays?: true }> = tableOf({
  1: { text: '开启了沉浸模式', stays: true },
  2: { text: '进入了沉浸模式', stays: true },
  3: { text: '退出了沉浸模式', stays: true },
  4: { text: '正在配置沉浸模式剧幕' },
  5: { text: '已完成沉浸模式剧幕配置' },
  6: { text: '发起开始第一幕' },
  7: { text: '发起进入下一幕' },
  8: { text: '发起结束最后一幕' },
  9: { text: '同意了开始第一幕', stays: true },
  10: { text: '同意了进入下一幕', stays: true },
  11: { text: '同意了结束最后一幕', stays: true },
  12: { text: '拒绝了开始第一幕', stays: true },
  13: { text: '拒绝了进入下一幕', stays: true },
  14: { text: '拒绝了结束最后一幕', stays: true },
})

interface SceneEventExtra {
  situationType: number
}

const eventText = ({ extra, meta }: KindMessage<SceneEventExtra>) => {
  const event = events[extra.situationType!]
  return event ? `${meta.fromUserRoleName ?? ''} ${event.text}` : '[沉浸模式通知消息]'
}

export const sceneEvent: MessageKind<SceneEventExtra> = {
  sentBy: 'back end',
  stays: ({ situationType }) => events[situationType!]?.stays ?? false,
  preview: eventText,
  line: {
    look: 'scene',
    parts: message => line(typeof message.extra.situationType === 'number' ? eventText(message) : '[沉浸模式通知消息]'),
  },
  allows: ['quote', 'revoke'],
  label: null,
  groupList: null,
}
