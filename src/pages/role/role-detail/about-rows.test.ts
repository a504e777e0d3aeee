import { expect, it } from 'vitest'
import type { Role } from '@/api/records/role'
import { aboutRows } from './about-rows'

const role = {
  name: '沈渡',
  descr: '雾海上的摆渡人',
  category: { id1: '1', name1: '国风', name2: '神魔', name3: '西游记' },
  planet: { id: 'p', name: '取经路上' },
  age: '19',
  gender: 'NO',
  height: '约170',
  weight: '',
} as Role

it.each([
  [1, 5, { 所属作品: '西游记', 角色简介: '雾海上的摆渡人' }],
  [2, 9, { 年龄: '19岁', 性别: '其他', 身高: '约170', 体重: '-' }],
  [3, 10, { 所属作品: '神魔' }],
  [undefined, 1, { 角色名称: '沈渡' }],
])('a role of type %s has %i rows, with %j', (type, count, some) => {
  const rows = aboutRows({ ...role, type })
  expect(rows).toHaveLength(count)
  expect(Object.fromEntries(rows.map(({ label, value }) => [label, value]))).toMatchObject(some)
})
