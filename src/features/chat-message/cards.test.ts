import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { userApi } from '@/api'
import { CustomMessageType as Kind, messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import { timeout } from '@/base/timing'
import { events } from '@/host/events'
import { pages } from '@/host/pages'
import { kindsWhere } from '@/messages/kinds'
import type { ChatRow } from '@/messages/chat-row'
import MessageContent from './message-content.vue'
import { cards, wholeRows } from './views'

vi.mock('@/messaging/store/user-tables', () => ({
  tablesOf: () => ({ table: (name: string) => name, query: async () => [] }),
}))
const reply = (data: unknown) => ({ code: 200, message: '', data }) as any

let count = 0
const row = (kind: number, extra: object) =>
  ({
    id: String(++count),
    msgType: 1,
    timType: messageTypes.MSG_CUSTOM,
    imMsgZovType: String(kind),
    payload: '',
    fromUserRoleId: 'peer',
    toUserRoleId: 'me',
    extra: writeExtra(extra),
    isRevoke: 0,
  }) as ChatRow
const show = (kind: number, extra: object, isMe = false) =>
  mount(MessageContent, { props: { chat: row(kind, extra), isMe } })

it('has a view for every kind that says more than a text', () => {
  const telling = kindsWhere(({ stays, line, preview }) => stays === true && !line && preview !== null)
  // The chat page itself shows the question of a match, once for all of its messages.
  const shown = [...Object.keys(cards), ...Object.keys(wholeRows), String(Kind.MATCH_QUESTION)]
  expect(telling.filter(kind => !shown.includes(kind))).toEqual([])
})

it.each([
  [Kind.RELATIONSHIP_CARD_APPLY, {}, '前往查看', '已发送'],
  [Kind.RELATIONSHIP_CARD_APPLY, { isWaitingOthers: true }, '等待其他同伴同意', '等待其他同伴同意'],
  [Kind.RELATIONSHIP_CARD_APPLY, { isAccepted: true, isWaitingOthers: true }, '绑定成功', '绑定成功'],
  [Kind.RELATIONSHIP_CARD_APPLY, { isRefused: true, isAccepted: true }, '已拒绝', '绑定失败'],
  [Kind.RELATIONSHIP_CARD_CANCEL, { isRefused: true }, '已拒绝', '解除失败'],
  [Kind.RELATIONSHIP_CARD_CANCEL, { rescissionType: 2, isRefused: true }, '已解除', '已解除'],
  [Kind.APPRENTICE_CARD_APPLY, { isEnded: true, isExpired: true }, '已失效', '已失效'],
  [Kind.RED_PACKET, { isClaimed: true, isExpired: true }, '已过期', '已过期'],
  [Kind.RED_PACKET, {}, '点击打开', '等待领取'],
  [Kind.COLLECTION_INVITE_EDITOR, { isAccepted: true }, '已加入', '对方已加入'],
  [Kind.GAME_NSWC_MESSAGE, { gameStatus: 5 }, '进行中', '进行中'],
])('tells either side what has become of kind %i: %o', (kind, extra, received, sent) => {
  expect([show(kind, extra).text(), show(kind, extra, true).text()]).toEqual([
    expect.stringContaining(received),
    expect.stringContaining(sent),
  ])
})

it('draws what others have written badly', () => {
  const damaged = Object.keys(cards).map(kind => {
    const chat = { ...row(Number(kind), {}), extra: '{%' }
    return mount(MessageContent, { props: { chat } }).html()
  })
  expect(damaged.join()).not.toMatch(/undefined|NaN|null/)
})

it.each([1, true, null, [[], null], { a: {} }])('draws every card whose fields hold %o', value => {
  const names = `cardItem content gift giftInfo imgs userRole roleHeadIcon userRoleName groupName groupAvatar bless
    designatedUserRoleName designatedUserRoleAvatar appearanceImage houseName members question url`
  const extra = Object.fromEntries(names.split(/\s+/).map(name => [name, value]))
  for (const groupId of ['', '1']) {
    for (const kind of Object.keys(cards))
      expect(show(Number(kind), { ...extra, groupId }).element.tagName).toBeTruthy()
  }
})

it('asks once before it joins a collection; every card of that invitation follows, and none of another', async () => {
  const status = vi.spyOn(userApi, 'getCollectionCoCreatorDetail').mockResolvedValue(reply({ status: 0 }))
  const agree = vi.spyOn(userApi, 'agreeCollectionCoCreator').mockResolvedValue(reply(null))
  const open = vi.fn(async () => {})
  vi.spyOn(pages, 'here').mockReturnValue({ ...pages.here(), open })
  const cardItem = { id: 'c1', title: '手记' }
  const [card, same, other] = ['a1', 'a1', 'a2'].map(applyId => show(31, { cardItem: { ...cardItem, applyId } }))
  const answers: ('dismiss' | 'confirm')[] = ['dismiss', 'confirm']
  events.on('SHOW_COLLECTION_INVITE_CONFIRM', question => question[answers.shift()!]())

  await card!.get('button').trigger('click')
  await flushPromises()
  expect([agree.mock.calls.length, card!.text()]).toEqual([0, expect.stringContaining('点击确认')])

  await timeout(0.5) // a tap that follows sooner doesn't count
  await Promise.all([1, 2].map(() => card!.get('button').trigger('click')))
  await flushPromises()
  expect(agree.mock.calls).toEqual([[{ applyId: 'a1' }]])
  expect(status).toHaveBeenCalledTimes(2)
  expect(open).toHaveBeenCalledOnce()
  const told = [card, same, other].map(shown => /已加入|点击确认/.exec(shown!.text())?.[0])
  expect(told).toEqual(['已加入', '已加入', '点击确认'])
})
