import { expect, it } from 'vitest'
import { EVERYBODY, useMentions } from './use-mentions'

it('calls those whose names are still in the text, each account once, also in a text of another visit', () => {
  const mentions = useMentions('900')
  const wukong = { roleName: '孙悟空', pid: '101', userId: 'u1' }
  const sherlock = { roleName: '福尔摩斯', pid: '102', userId: 'u1' }
  const alice = { roleName: '爱丽丝(梦游)', pid: '103', userId: 'u2' }
  expect(mentions.write([wukong, sherlock, alice])).toBe('孙悟空(101) @福尔摩斯(102) @爱丽丝(梦游)(103) ')
  expect(mentions.accountsIn('@孙悟空(101) @福尔摩斯(102) @爱丽丝(梦游)(103) 来')).toBe('u1,u2')
  expect(useMentions('900').accountsIn('@爱丽丝(梦游)(103) 来')).toBe('u2')
  expect(useMentions('901').accountsIn('@爱丽丝(梦游)(103) 来')).toBe('')

  expect(mentions.accountsIn('@所有人 写着玩的')).toBe('')
  expect(mentions.write(EVERYBODY)).toBe('所有人 ')
  expect(mentions.accountsIn('@所有人 开会')).toBe(EVERYBODY)
  expect(mentions.accountsIn('不开会了')).toBe('')
  mentions.clear()
  expect(useMentions('900').accountsIn('@所有人 @爱丽丝(梦游)(103)')).toBe('')
})
