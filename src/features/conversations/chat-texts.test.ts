import { expect, it } from 'vitest'
import { DeletionStatus } from '@/base/enums'
import type { Chat } from '@/messaging/conversations/chat-list'
import { chatTexts } from './chat-texts'

const peer = { isgroup: false, peerUserRoleName: '林黛玉', peerPid: '88', remark: '', label: '', lastText: '在吗' }
const group = { isgroup: true, name: '大观园', messageForShow: '宝玉:在吗' }

it.each([
  ['the last word', peer, {}, ['林黛玉', '88', '', '在吗']],
  ['a friend by the remark', { ...peer, remark: '颦儿' }, {}, ['林黛玉(颦儿)', '88', '', '在吗']],
  ['who is gone', peer, { deletionStatus: DeletionStatus.DELETING_DONE }, ['该用户已经注销', '', '', '在吗']],
  ['what the peer took back', { ...peer, isRevoke: 1, isMyRevoke: 1 }, {}, ['林黛玉', '88', '', '对方撤回了一条消息']],
  ['what I took back', { ...peer, isRevoke: 1, isMyRevoke: 0 }, {}, ['林黛玉', '88', '', '你撤回了一条消息']],
  [
    'the beginning of a long word',
    { ...peer, lastText: '啊'.repeat(5000) },
    {},
    ['林黛玉', '88', '', '啊'.repeat(200)],
  ],
  [
    'what was asked for, named once',
    { ...peer, label: '[羁绊解除申请]', lastText: '[解除羁绊申请] 向你发来了解除申请' },
    {},
    ['林黛玉', '88', '[羁绊解除申请]', '向你发来了解除申请'],
  ],
  ['a group', group, {}, ['大观园', '', '', '宝玉:在吗']],
  ['a mention', { ...group, showTagType: 'aite' }, {}, ['大观园', '', '[有人@我]', '宝玉:在吗']],
  [
    'a notice, named once',
    { ...group, showTagType: 'notice', messageForShow: '[群公告]今晚开诗社' },
    {},
    ['大观园', '', '[群公告]', '今晚开诗社'],
  ],
  [
    'what has not gone out',
    { ...peer, label: '[礼物]', failed: '等等我' },
    {},
    ['林黛玉', '88', '[发送失败]', '等等我'],
  ],
  ['a draft', { ...group, showTagType: 'aite' }, { draft: '来了' }, ['大观园', '', '[有人@我][草稿]', '来了']],
  ['what I took back there', { ...group, isRevoke: 1, isMyRevoke: 1 }, {}, ['大观园', '', '', '你撤回了一条消息']],
  ['what a member took back', { ...group, isRevoke: 1, isMyRevoke: 0 }, {}, ['大观园', '', '', '群成员撤回了一条消息']],
  [
    'what an admin took back',
    { ...group, isRevoke: 1, isMyRevoke: 1, isAdminRecall: '1' },
    {},
    ['大观园', '', '', '管理员撤回了一条消息'],
  ],
])('tells %s', (_, chat, view, [name, pid, label, preview]) =>
  expect(chatTexts(chat as unknown as Chat, view)).toMatchObject({ name, pid, label, preview }),
)
