import { expect, it } from 'vitest'
import { CustomMessageType as Kind, messageTypes } from '@/base/enums'
import type { ChatRow } from '@/messages/chat-row'
import { DisplayType } from '@/messages/system-line'
import { paletteOf } from './palette'
import { textBox, type Pen, type PosterContext } from './pen'
import { layOutPoster, POSTER_WIDTH } from './poster'

const image = {} as CanvasImageSource

/** Every character is as wide as its size, every picture 400 by 200. */
const context: PosterContext = {
  width: (text, size) => text.length * size,
  picture: address => (address ? { image, width: 400, height: 200 } : undefined),
  emoji: code => (code === '[微笑]' ? 'smile.png' : undefined),
  colours: paletteOf(false),
}

/** Notes the texts and pictures that are drawn, with their places. */
function draw(parts: ((pen: Pen) => void)[]) {
  const texts: { text: string; x: number; y: number }[] = []
  const pictures: number[][] = []
  const known: Record<string, unknown> = {
    fillText: (text: string, x: number, y: number) => texts.push({ text, x, y }),
    drawImage: (_: unknown, ...area: number[]) => pictures.push(area),
    createLinearGradient: () => ({ addColorStop() {} }),
  }
  const pen = new Proxy(known, { get: (target, name: string) => target[name] ?? (() => {}), set: () => true })
  for (const paint of parts) paint(pen as unknown as Pen)
  return { texts, pictures }
}

const session = { title: '林黛玉', myName: '孙悟空', myRoleId: 'me', isGroup: false, lookOf: () => null }

let sequence = 0
const row = (values: Partial<Record<keyof ChatRow | 'extra' | 'payload', unknown>>) =>
  ({
    id: `m${++sequence}`,
    msgType: DisplayType.PEER,
    timType: messageTypes.MSG_TEXT,
    imMsgZovType: 1,
    fromRoleType: 1,
    fromUserRoleId: 'peer',
    fromUserRoleName: '林黛玉',
    payload: '{}',
    extra: '{}',
    payloadText: '在吗',
    isRevoke: 0,
    ...values,
  }) as unknown as ChatRow

const textsOf = (rows: ChatRow[]) => draw(layOutPoster(rows, session, context).parts).texts

it('breaks lines between characters, keeps words and closing signs, and draws emoji as pictures', () => {
  const box = textBox('一二三四五，six\n[微笑]好[没有]', 50, { size: 10, colour: '' }, context)
  const { texts, pictures } = draw([pen => box.paint(pen, 0, 0)])
  expect(texts.map(({ text }) => text)).toEqual(['一二三四', '五，six', '好[没', '有]'])
  expect(pictures).toHaveLength(1)
  const short = textBox('一二三四五六七八九', 50, { size: 10, colour: '', lines: 1 }, context)
  expect(draw([pen => short.paint(pen, 0, 0)]).texts[0]!.text).toBe('一二三四…')
  const address = textBox('abcdefghijklmnopqrst', 70, { size: 10, colour: '' }, context)
  expect(draw([pen => address.paint(pen, 0, 0)]).texts.map(({ text }) => text)).toEqual([
    'abcdefg',
    'hijklmn',
    'opqrst',
  ])
})

it.each([
  ['what was taken back', { isRevoke: 1 }, '林黛玉撤回了一条消息'],
  ['a plot line', { msgType: DisplayType.PLOT, payloadText: '雨停了' }, '雨停了'],
  ['a video', { timType: messageTypes.MSG_VIDEO, payloadText: '' }, '[视频消息]'],
  ['a voice', { timType: messageTypes.MSG_SOUND, extra: '{"duration":3}' }, '3"'],
  ['a gift', { imMsgZovType: Kind.GIFT_MESSAGE, extra: '{"gift":{"giftName":"桃花"},"count":2}' }, '桃花 x2'],
  ['a red packet', { timType: messageTypes.MSG_CUSTOM, imMsgZovType: Kind.RED_PACKET, extra: '{}' }, '恭喜发财'],
  ['a post', { imMsgZovType: Kind.POST_MESSAGE, extra: '{"content":"葬花吟"}' }, '葬花吟'],
])('shows %s', (_, values, text) => expect(textsOf([row(values)]).map(line => line.text)).toContain(text))

it('says that there is a picture where it could not be loaded', () => {
  const rows = [
    row({ timType: messageTypes.MSG_IMAGE, payload: '{"imageInfoArray":[{"url":"lost.jpg"}]}', payloadText: '[图片]' }),
    row({ imMsgZovType: Kind.CUSTOM_EXPRESSION, payload: '{"data":"customEmoji","description":"lost.png"}' }),
  ]
  const { parts } = layOutPoster(rows, session, { ...context, picture: () => undefined })
  expect(draw(parts).texts.filter(({ text }) => text === '[图片]')).toHaveLength(2)
})

it('puts a hundred messages below each other on their sides, and leaves out only what it cannot read', () => {
  const rows = Array.from({ length: 100 }, (_, index) =>
    row({ payloadText: `第${index}句`, msgType: index % 2 ? DisplayType.OWN : DisplayType.PEER }),
  )
  const broken = Object.defineProperty(row({}), 'payloadText', {
    get() {
      throw new Error('unreadable')
    },
  })
  const { height, parts } = layOutPoster([...rows, broken], session, context)
  const said = draw(parts).texts.filter(({ text }) => text.startsWith('第'))
  expect(said.map(({ text }) => text)).toEqual(rows.map(({ payloadText }) => payloadText))
  expect(said.every(({ y }, index) => !index || y > said[index - 1]!.y)).toBe(true)
  expect(said.at(-1)!.y).toBeLessThan(height)
  expect([said[0]!.x < POSTER_WIDTH / 3, said[1]!.x > POSTER_WIDTH / 3]).toEqual([true, true])
})
