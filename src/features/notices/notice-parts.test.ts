import { expect, it } from 'vitest'
import { noticeParts } from './notice-parts'

it.each([
  ['您的申请[取经路上[西行]]已通过', ['您的申请', '取经路上[西行]', '已通过']],
  ['您的申请[没有关上（半句话', ['您的申请[没有关上（半句话']],
  ['奖励(玫瑰(3朵))已到账', ['奖励', '玫瑰(3朵)', '已到账']],
  ['{"type":1,"descr":"It\'s here"}', ["It's here"]],
  ['{"type":1,"descr":""}', ['{"type":1,"descr":""}']],
  ['欢迎来到云栖屿！', ['欢迎来到云栖屿！']],
])('%s', (text, parts) => {
  expect(noticeParts(text)).toEqual(parts)
})
