import { expect, it } from 'vitest'
import { messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import type { Message } from '@/messaging/client/types'
import { messageKind, messageKinds, stays } from './kinds'
import { fromClient } from './message'
import { groupLastText, lastText, previewText } from './preview'

const UNKNOWN = '[无法查看该类型消息，请前往应用商店更新最新版本]'
const roles = { fromUserRoleName: '小雨', fromPid: '66', toUserRoleName: '阿澈', toPid: '88' }

const message = (more: Partial<Message>) =>
  fromClient(
    {
      ID: 'k',
      conversationID: 'C2Cpeer',
      conversationType: 'C2C',
      from: 'peer',
      to: 'me',
      flow: 'in',
      status: 'success',
      type: messageTypes.MSG_CUSTOM,
      payload: {},
      cloudCustomData: '',
      sequence: 1,
      random: 2,
      time: 3,
      isRevoked: false,
      fromServer: false,
      ...more,
    } as Message,
    'me',
  )

const of = (kind: number, extra: object | string = {}, more: Partial<Message> = {}) =>
  message({
    cloudCustomData: JSON.stringify({
      ...roles,
      imMsgZovType: kind,
      extra: typeof extra === 'string' ? extra : writeExtra(extra),
    }),
    ...more,
  })

const out: Partial<Message> = { flow: 'out', from: 'me', to: 'peer' }
const group: Partial<Message> = { conversationType: 'GROUP', conversationID: 'GROUP7', to: '7' }
const myGroup: Partial<Message> = { ...group, from: 'me', flow: 'out' }
const text = (words: string): Partial<Message> => ({ type: messageTypes.MSG_TEXT, payload: { text: words } })
const rose = { gift: { giftName: '玫瑰' }, count: 3 }
const packet = (to: string, from: string) =>
  JSON.stringify({ redToUserId: to, redSendUserId: from, redSendRoleName: '云起', redSendPid: 9 })

it.each([
  [of(1, '', text('你好')), '你好'],
  [of(1, '', { type: messageTypes.MSG_IMAGE }), '[图片]'],
  [of(1, '', { type: messageTypes.MSG_VIDEO }), '[视频]'],
  [of(1, { duration: 7 }, { type: messageTypes.MSG_SOUND }), '[语音] 7"'],
  [of(1, '%', { type: messageTypes.MSG_SOUND }), '[语音] 0"'],
  [of(1, { helloSource: 1, kuolieMatchPlaceholder: 1 }, text('嗨')), '这是来自扩列的招呼'],
  [of(1, { helloSource: 1 }, text('嗨')), '嗨'],
  [of(8, rose, out), '送给阿澈 [玫瑰]x3'],
  [of(8, rose), '送给你 [玫瑰]x3'],
  [of(8, rose, group), '送出 [玫瑰]x3'],
  [of(8, { gift: {} }), '送给你 [礼物]x1'],
  [of(8, '%', text('一份礼物')), '一份礼物'],
  [of(12, { optionFrom: 'A' }, out), '你发起了缘分检测'],
  [of(12, { optionFrom: 'A' }, text('向你发起缘分检测')), '向你发起缘分检测'],
  [of(12, { optionFrom: 'A', optionTo: 'B' }, out), '你完成了缘分检测'],
  [of(16, '', out), '你领取了阿澈(88)的红包'],
  [of(16), '小雨(66)领取了你的红包'],
  [of(16, packet('me', 'me'), group), '你领取了云起(9)的红包'],
  [of(16, packet('a', 'me'), group), '小雨(66)领取了你的红包'],
  [of(16, packet('a', 'b'), group), '小雨(66)领取了云起(9)的红包'],
  [of(16, { redToUserId: 'a' }, group), '小雨(66)领取了对方的红包'],
  [of(16, '{', group), '[红包]'],
  [of(17, { situationType: 9 }), '你与TA羁绊已强制解除'],
  [of(17, { situationType: 5 }), '【羁绊消息】'],
  [of(17, '{'), '羁绊消息更新'],
  [of(18, { situationType: 1 }), '小雨向你发出了拜师申请'],
  [of(18, { situationType: '6' }, out), '阿澈发出的拜师申请已失效'],
  [of(18, { situationType: 5 }), '你与TA师徒关系已解除'],
  [of(20), '[自定义表情]'],
  [of(22, { id: 1 }, out), '送给阿澈一份外观礼物'],
  [of(22), UNKNOWN],
  [of(23), '[推荐了一个好友/群聊]'],
  [of(24, '', myGroup), '送出 [红包]'],
  [of(24), '送给你 [红包]'],
  [of(25, { cardItem: { name: '恋人关系' } }), '赠羁绊：恋人'],
  [of(25, { cardItem: { name: '守护' } }), '赠羁绊：守护'],
  [of(26, { rescissionType: 2 }), '[强制解除羁绊通知]'],
  [of(26, { rescissionType: 1 }, out), '[解除羁绊申请] 你向Ta发了解除申请'],
  [of(28, '', out), '你向阿澈发出了拜师申请'],
  [of(29, { cardItem: { drillLevel: 4 } }), '[羁绊升星] “你们的羁绊关系”已升阶至4星'],
  [of(30), '[沉浸模式剧幕消息]'],
  [of(31, { cardItem: { name: '夜航' } }, out), '你邀请阿澈共创《夜航》'],
  [of(31), '小雨邀请你共创《合集》'],
  [of(32), '小雨邀请你访问TA的房屋'],
  [of(54, { situationType: 5 }), '小雨 已完成沉浸模式剧幕配置'],
  [of(54, { situationType: 15 }), '[沉浸模式通知消息]'],
  [of(55, packet('a', 'me')), '小雨(66)领取了你的专属红包'],
  [of(55, packet('a', 'b')), ''],
  [of(56), '送给你 [专属红包]'],
  [of(100, '', out), '已发送邀请，你说我猜'],
  [of(999), UNKNOWN],
  [of(999, '', text('新玩法')), '新玩法'],
  [message({ cloudCustomData: '{"imMsgZovType":8', ...text('你好') }), '你好'],
])('previews a message (%#) as %s', (given, expected) => expect(previewText(given)).toBe(expected))

it('names the speaker in groups and the title of system notices', () => {
  const notice = JSON.stringify({ notifiType: 12, notifiStatus: 2 })
  expect(groupLastText(of(2, '', { ...group, ...text('早') }))).toBe('小雨:早')
  expect(groupLastText(of(2, '', { ...myGroup, ...text('早') }))).toBe('早')
  expect(groupLastText(of(16, packet('a', 'me'), group))).toBe('小雨(66)领取了你的红包')
  expect(
    groupLastText(message({ ...group, ...text('今晚开演'), from: 'administrator1', cloudCustomData: notice })),
  ).toBe('[群公告]今晚开演')
  const system = of(5, { title: '审核通过' }, { from: 'administrator', ...text('你的角色…') })
  expect([previewText(system), lastText(system)]).toEqual(['你的角色…', '审核通过'])
})

it.each([['__proto__'], ['constructor'], [{}], [[]], [null], [1e300]])(
  'reads every kind whose fields all hold %j',
  odd => {
    const extra = new Proxy(
      {},
      {
        get: () => odd,
        ownKeys: () => ['any'],
        getOwnPropertyDescriptor: () => ({ configurable: true, enumerable: true }),
      },
    )
    for (const number of Object.keys(messageKinds)) {
      for (const place of [{}, out, group, myGroup]) {
        const read = { ...of(Number(number), {}, { ...place, type: 'constructor', payload: {} as never }), extra }
        expect(previewText(read)).toEqual(expect.any(String))
        expect(messageKind(number).line?.parts(read, false) ?? []).toEqual(expect.any(Array))
        expect([true, false]).toContain(stays(read))
      }
    }
  },
)
