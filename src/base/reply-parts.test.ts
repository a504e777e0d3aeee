import { expect, it } from 'vitest'
import { handleReplyContent } from './reply-parts'

const text = (content: string) => ({ type: 'text', content })
const emoji = (content: string) => ({ type: 'emoji', content })
const mention = (content: string, id: string) => ({ type: 'que', content, id })

it.each([
  ['hi @Ann [smile] ok', ['r1'], [text('hi '), mention('@Ann', 'r1'), emoji('[smile]'), text(' ok')]],
  ['@Bo', ['r1', 'r2'], [mention('@Bo', 'r1')]],
  ['@A\u200Bnn\n@Bo !', ['r1', 'r2'], [mention('@Ann', 'r1'), mention('@Bo', 'r2'), text('!')]],
  ['[a][b][ ]', [], [emoji('[a]'), emoji('[b]'), emoji('[ ]')]],
  ['mail@home [] ', undefined, [text('mail@home [] ')]],
  [undefined, ['r1'], []],
])('splits %j with mentions of %j', (content, ids, parts) => expect(handleReplyContent(content, ids)).toEqual(parts))
