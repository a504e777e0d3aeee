import { expect, it } from 'vitest'
import { rewardRows } from './reward-text'

it.each([
  ['奖励：经验值+10，活跃度+5', '经验值 10, 活跃度 5'],
  ['奖励：云栖币*20', '云栖币 20'],
  ['经验值+10,活跃度+5', '经验值 10, 活跃度 5'],
  [' 今日奖励：称号：星光 ， 经验值+1.5', '称号 星光, 经验值 1'],
  ['+10，Lv，称号：，：星光，', ''],
  ['  ', ''],
  [undefined, ''],
])('reads %j as %j', (text, rows) => {
  expect(
    rewardRows(text)
      .map(({ key, value }) => `${key} ${value}`)
      .join(', '),
  ).toBe(rows)
})
