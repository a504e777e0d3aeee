import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { messageTypes } from '@/base/enums'
import type { AvatarCacheEntry } from '@/stores/avatar-cache'
import ChatMessageItem from './chat-message-item.vue'
import type { ChatRow } from '@/messages/chat-row'
import MessageContent from './message-content.vue'

const row = (fields: Partial<ChatRow>) =>
  ({
    id: '1',
    msgType: 1,
    timType: messageTypes.MSG_TEXT,
    imMsgZovType: '1',
    payloadText: '',
    payload: '',
    fromUserRoleId: 'r',
    fromUserRoleName: '哈姆雷特',
    fromPid: '7',
    isRevoke: 0,
    extra: '',
    time: 1,
    ...fields,
  }) as ChatRow

it.each([
  ['a text', { payloadText: '你好' }, '你好', '你好'],
  [
    'a kind of a newer app',
    { timType: messageTypes.MSG_CUSTOM, imMsgZovType: '777' },
    '[无法查看该类型消息，请前往应用商店更新最新版本]',
    '[暂不支持消息生图的消息类型]',
  ],
  [
    'an expression of a newer app',
    { timType: messageTypes.MSG_CUSTOM, imMsgZovType: '20', payload: '{"data":"hologram"}' },
    '[无法查看该类型消息，请前往应用商店更新最新版本]',
    '[暂不支持消息生图的消息类型]',
  ],
  [
    'a voice that is said to last for years',
    { timType: messageTypes.MSG_SOUND, payload: '{"remoteAudioUrl":"a","second":1e9}' },
    '60″',
    '60″',
  ],
])('shows %s in a chat and in a picture of it', (_, fields, inChat, inPicture) => {
  const shown = [false, true].map(isInPreviewPic =>
    mount(MessageContent, { props: { chat: row(fields), isInPreviewPic } }).text(),
  )
  expect(shown).toEqual([inChat, inPicture])
})

it('shows what the sender wears, as the page knows it', () => {
  const avatarInfo = { titleName: '说书人', chatBubble: 'default' } as AvatarCacheEntry
  const item = mount(ChatMessageItem, { props: { chat: row({ payloadText: '你好' }), avatarInfo } })
  expect(item.get('header').text()).toBe('哈姆雷特说书人')
})

it('has a face and a title for a sender whose pictures don’t come', async () => {
  const avatarInfo = { avatar: '/gone.png', titleName: '说书人', titleImage: '/gone-too.png' } as AvatarCacheEntry
  const item = mount(ChatMessageItem, { props: { chat: row({ payloadText: '你好' }), avatarInfo } })
  const face = () => item.get('.c-avatar-frame').attributes('style') ?? ''
  expect([item.get('header').text(), face()]).toEqual(['哈姆雷特', ''])
  for (const picture of item.findAll('img')) await picture.trigger('error')
  await vi.waitFor(() => expect(face()).toContain('/static/common/default_avatar.png'))
  expect(item.get('header').text()).toBe('哈姆雷特说书人')
})
