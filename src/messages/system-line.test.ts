/*
 * Pins the exact wording of the centred lines that systemLine produces, spaces and emphasis
 * included. Each case overrides a few fields of a default message, and told flattens the resulting
 * parts into one string. Many notices are checked from both ends, since the same message reads
 * differently to its sender and its receiver. Revoked messages are also checked for whether their
 * text may be edited again.
 */
import { describe, expect, it } from 'vitest'
import { messageTypes } from '@/base/enums'
import type { ChatMessage } from './message'
import { DisplayType, systemLine } from './system-line'

/**
 * Belongs to the message, not the reader: 小雨 is the sender in either direction. A received notice
 * therefore names 小雨, while the sender's own view says 你 and names 阿澈.
 */
const names = { fromUserRoleId: 'a', fromUserRoleName: '小雨', fromPid: '11', toUserRoleName: '阿澈', toPid: '22' }

/**
 * By default a received, unrevoked private text sent just now, so its age lies within the time
 * allowed for editing again.
 */
const message = (fields: Partial<ChatMessage>): ChatMessage => ({
  kind: 1,
  type: messageTypes.MSG_TEXT,
  payload: { text: '晚安' },
  extra: {},
  meta: names,
  mine: false,
  inGroup: false,
  me: 'me',
  key: 'k',
  conversationID: 'C2Cpeer',
  from: 'peer',
  to: 'me',
  status: 'success',
  sequence: 1001,
  random: 7,
  time: Date.now() / 1000,
  revoked: 0,
  adminRecall: false,
  read: false,
  ...fields,
})

/** Emphasised words in "*". */
function told(fields: Partial<ChatMessage>, displayType: number) {
  // Undefined means that the message gets no line at all, whereas '' means a line without parts,
  // which is not drawn.
  const line = systemLine(message(fields), displayType)
  return line?.parts.map(({ text, emphasis }) => (emphasis ? `*${text}*` : text)).join('')
}

/**
 * Turns the default message round; the display type has to be passed to match.
 */
const sent = { mine: true, from: 'me', to: 'peer' }

describe('the notices that both sides read', () => {
  const bond = (situationType: number) => ({ kind: 17, extra: { situationType } })
  const apprentice = (situationType: number, extra = {}) => ({
    kind: 18,
    extra: { situationType, discipleUserId: 'me', discipleUserRoleId: 'b', masterUserRoleId: 'a', ...extra },
  })
  /** The reader is the master, and has sent the notice. */
  const asMaster = { discipleUserId: 'peer', discipleUserRoleId: 'b', masterUserRoleId: 'a' }

  // Columns are the name, the fields, the line as received and the line as sent. Whose request has
  // timed out differs: for a bond it is the receiver's, for a release the sender's.
  it.each<[string, Partial<ChatMessage>, string, string]>([
    ['bond agreed', bond(2), '小雨*同意*你的羁绊申请，绑定成功', '你*同意了*阿澈的羁绊申请，绑定成功'],
    ['bond refused', bond(3), '小雨*拒绝了*你的羁绊申请，绑定失败', '你*拒绝了*阿澈的羁绊申请，绑定失败'],
    ['bond too late', bond(4), '你的羁绊绑定申请*已超时*绑定失败', '阿澈的羁绊绑定申请*已超时*绑定失败'],
    ['release agreed', bond(6), '小雨*同意*你的解除羁绊申请，已解除', '你*同意了*阿澈的解除羁绊申请，已解除'],
    ['release refused', bond(7), '小雨*拒绝了*你的解除羁绊申请，解除失败', '你*拒绝了*阿澈的解除羁绊申请，解除失败'],
    ['release too late', bond(8), '小雨的解除羁绊申请*已超时*解除失败', '你的解除羁绊申请*已超时*解除失败'],
    ['release forced', bond(9), '小雨 已*强制解除*了你们的羁绊', '你与 阿澈 的羁绊已*强制解除*'],
    ['bond unknown', bond(5), '', ''],
    ['bond unreadable', { kind: 17 }, '[羁绊通知消息]', '[羁绊通知消息]'],
    ['apprentice asks', apprentice(1), '小雨 向你发送了*拜师申请*', '你 向阿澈发送了*拜师申请*'],
    ['apprentice accepted', apprentice(2), '小雨*同意*你的拜师申请，绑定成功', '你*同意了*阿澈的拜师申请，绑定成功'],
    ['leaves', apprentice(5), '*小雨* 已* 退出师门*，60天内可恢复', '*你* 已* 退出师门*，60天内可恢复'],
    [
      'is expelled',
      apprentice(5, { subSituationType: 2 }),
      '*小雨* 已将 你* 逐出师门*，60天内可恢复',
      '*你* 已将 阿澈* 逐出师门*，60天内可恢复',
    ],
  ])('%s', (_, fields, received, own) => {
    expect(told(fields, DisplayType.PEER)).toBe(received)
    expect(told({ ...fields, ...sent }, DisplayType.OWN)).toBe(own)
  })

  // The number is the subSituationType; 9 stands for one without a wording and leaves just the
  // bare failure. The level of 5 shows up only in the text of reason 4.
  it.each<[number, string, string]>([
    [1, '小雨 的收徒名额已满 绑定失败', '你 的收徒名额已满 绑定失败'],
    [2, '你 已拜其他人为师 绑定失败', '阿澈 已拜其他人为师 绑定失败'],
    [3, '你 已拜其为师 绑定失败', '阿澈 已拜你为师 绑定失败'],
    [4, '小雨的角色等级未高于你5级，绑定失败', '你的角色等级未高于阿澈5级，绑定失败'],
    [11, '你 的拜师礼已经不在了 绑定失败', '阿澈 的拜师礼已经不在了 绑定失败'],
    [9, '绑定失败', '绑定失败'],
  ])('an apprenticeship that is void for reason %i', (subSituationType, disciple, master) => {
    const reason = { subSituationType, level: 5 }
    expect(told(apprentice(6, reason), DisplayType.PEER)).toBe(disciple)
    // asMaster overrides discipleUserId with 'peer', so the reader 'me' is no longer the disciple
    // and gets the master's wording.
    expect(told({ ...apprentice(6, { ...reason, ...asMaster }), ...sent }, DisplayType.OWN)).toBe(master)
  })
})

describe('packets and scenes', () => {
  // Neither user id is 'me', so the reader is a bystander to this claim.
  const claim = { redToUserId: 'x', redSendUserId: 'y', redSendRoleName: '宝玉', redSendPid: '33' }
  // All rows use PEER, even those sent by me, so the wording must follow the message's own
  // direction and not the display type. An exclusive packet between others gives an empty line,
  // while the same claim on my packet is told.
  it.each<[string, Partial<ChatMessage>, string]>([
    ['mine, claimed by the peer', { kind: 16 }, '小雨(11)领取了你的红包'],
    ['claimed by me', { kind: 16, ...sent }, '你领取了阿澈(22)的红包'],
    ['claimed by me without names', { kind: 16, ...sent, meta: {} }, '你领取了对方的红包'],
    ['between others in a group', { kind: 16, inGroup: true, extra: claim }, '小雨(11)领取了宝玉(33)的红包'],
    ['unreadable in a group', { kind: 16, inGroup: true }, '[红包通知消息]'],
    ['exclusive, between others', { kind: 55, inGroup: true, extra: claim }, ''],
    [
      'exclusive, mine',
      { kind: 55, inGroup: true, extra: { ...claim, redSendUserId: 'me' } },
      '小雨(11)领取了你的专属红包',
    ],
    ['a scene begins', { kind: 54, extra: { situationType: 1 } }, '小雨 开启了沉浸模式'],
    ['an unreadable scene', { kind: 54, extra: { situationType: '1' } }, '[沉浸模式通知消息]'],
  ])('%s', (_, fields, line) => expect(told(fields, DisplayType.PEER)).toBe(line))
})

describe('what is left of revoked messages', () => {
  // One second past the 600 that re-editing allows.
  const long = { time: Date.now() / 1000 - 601 }
  const revoked = { revoked: 1 }
  const { PEER, OWN, PLOT } = DisplayType
  // The last column says whether the text may be edited again. That takes an own message, outside
  // the plot view, whose rights include copying; it must also be recent, unless an administrator
  // revoked it. Hence the old text revoked by an administrator passes while the image does not.
  it.each<[Partial<ChatMessage>, number, string | undefined, boolean]>([
    [revoked, PEER, '小雨(11)撤回了一条消息', false],
    [{ ...revoked, adminRecall: true }, PEER, '管理员撤回了一条消息', false],
    [revoked, OWN, '你撤回了一条消息', true],
    [{ ...revoked, ...long }, OWN, '你撤回了一条消息', false],
    [{ ...revoked, ...long, adminRecall: true }, OWN, '管理员撤回了一条消息', true],
    [{ ...revoked, type: messageTypes.MSG_IMAGE, adminRecall: true }, OWN, '管理员撤回了一条消息', false],
    [{ ...revoked, kind: 21 }, OWN, '你撤回了一条消息', false],
    [{ ...revoked, ...sent }, PLOT, '你撤回了一条剧情', false],
    [revoked, PLOT, '小雨(11)撤回了一条剧情', false],
    [{ revoked: 2 }, OWN, '', false],
    [{}, OWN, undefined, false],
    [{}, PLOT, undefined, false],
  ])('%o as %i: %s', (fields, displayType, line, canReEdit) => {
    expect(told(fields, displayType)).toBe(line)
    // Boolean() covers both a message without a line and a line that leaves canReEdit out.
    expect(Boolean(systemLine(message(fields), displayType)?.canReEdit)).toBe(canReEdit)
  })
})

// Sequence 1 marks a group's creation only for the user's own message in a group; in a private
// chat it is an ordinary first message and keeps its bubble.
it('tells of a new group, and keeps the first message between two roles', () => {
  const first = { sequence: 1, ...sent }
  expect(told({ ...first, inGroup: true }, DisplayType.OWN)).toBe('创建群组')
  expect(told(first, DisplayType.OWN)).toBeUndefined()
})
