import { expect, it } from 'vitest'
import type { RoleApplication } from '@/api/records/role-application'
import { buildApplication, createForm, fieldsOf, missing, readApplication } from './form'

const filled = () => {
  const form = { ...createForm(), allowOthers: true }
  for (const kind of [1, 2, 3] as const) for (const { field } of fieldsOf(kind)) form[field] = `${field}!`
  return { ...form, workId: '', category: { id: 'c1', name: '小说' } }
}

it.each([1, 2, 3] as const)('reads an application of kind %i back as it was sent', kind => {
  const sent = buildApplication(filled(), kind, 'u1') as unknown as RoleApplication
  const { form } = readApplication(sent, kind)!
  expect(buildApplication(form, kind, 'u1')).toEqual(sent)
})

it.each([
  ['a name', { name: '' }, '请填写角色名称'],
  ['a picture before all else', { avatar: '', name: '' }, '请选择角色头像'],
  ['the shelf of a work that nobody knows', { category: null }, '请选择所属分类'],
  ['nothing about a work that was picked', { category: null, workId: 'w1' }, ''],
  ['no weight', { weight: '' }, ''],
])('asks for %s', (_, changes, words) => {
  expect(missing({ ...filled(), ...changes }, 3)).toBe(words)
})
