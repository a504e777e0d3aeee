import { expect, it } from 'vitest'
import { genR2RSid } from '@/base/ids'
import { useUserStore } from '@/stores/user'
import { mentionedRoles, mentionOf, readMentions, unheardMention } from './mentions'

const friend = (userRoleId: string, roleName: string) => mentionOf({ userRoleId, roleName })

it('tells who is mentioned, in the order of the text, from the text alone', () => {
  const [ann, otherAnn, blank] = [friend('1', '小明'), friend('2', '小明'), friend('3', '夏洛克 福尔摩斯')]
  expect(mentionedRoles(`${blank}和${otherAnn}[微笑]${ann}`)).toEqual(['3', '2', '1'])
  expect(mentionedRoles(`早${friend('1', '小明').trim()}`)).toEqual(['1'])
  expect(mentionedRoles(`@小明(7) ${friend('2', '小明(12345678)')}来`)).toEqual(['2'])
})

it('takes no name that was typed by hand for a mention, nor one that was written into', () => {
  const mention = friend('1', '小明')
  expect(mentionedRoles('@小明 早')).toEqual([])
  expect(mentionedRoles(mention.replace('明', '明明'))).toEqual([])
})

it('keeps friends of one name apart, however many there are', () => {
  const mentions = Array.from({ length: 40 }, (_, index) => friend(`many-${index}`, '路人'))
  expect(mentionedRoles(mentions.join(''))).toEqual(mentions.map((_, index) => `many-${index}`))
})

it('knows the mentions of a text that comes back from the back end or the device, also when one writes on', () => {
  const [marked, byHand] = ['早 @小明\u2060 和@小红\u200B', '早 @小明 和@小红']
  for (const text of [marked, byHand])
    expect(mentionedRoles(`${readMentions(text, ['8', '9'])}在吗`)).toEqual(['8', '9'])
  expect(mentionedRoles(readMentions('@小明 早', []))).toEqual([])
})

it.each([
  [['8'], ''],
  [['8', '9'], '@到的人里有的不是悟空的好友，不会收到提醒'],
])('tells that friends alone hear of a mention: %s', (mentioned, words) => {
  Object.assign(useUserStore().friend, { isKnown: true, sids: [genR2RSid(['1', '8'])] })
  expect(unheardMention({ id: '1', roleName: '悟空' }, mentioned)).toBe(words)
})
