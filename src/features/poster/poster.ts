import { FromRoleType, LOCAL_GROUP_NOTICE } from '@/base/enums'
import { sameId } from '@/base/ids'
import { hideLongStr } from '@/base/values'
import { stageTabs, type Stage } from '@/features/chat/stages'
import { readRow, type ChatRow } from '@/messages/chat-row'
import type { Quote } from '@/messages/quote'
import { quotedContent } from '@/messages/quote-content'
import { DisplayType, systemLine } from '@/messages/system-line'
import { contentBox, noticeBox, plotBox } from './cards'
import { column, fillBox, paintPicture, textBox, type Box, type Pen, type PosterContext } from './pen'

export const POSTER_WIDTH = 750

/** Who is seen on it. */
export interface PosterSession {
  title: string
  myName: string
  myRoleId: string
  isGroup: boolean
  /** The half of the conversation that was shown; empty where it has none. */
  stage?: Stage | ''
  /** How a role looks now; what its message tells stands in for it. */
  lookOf(roleId: string): { avatar?: string; avatarFrame?: string } | null | undefined
}

const EDGE = 32
const AVATAR = 80
const GAP = 32
const HEADER = 112

function centred(text: string, context: PosterContext): Box {
  const box = textBox(text, 600, { size: 24, colour: context.colours.quiet, centred: true }, context)
  return { ...box, paint: (pen, _x, y) => box.paint(pen, (POSTER_WIDTH - box.width) / 2, y) }
}

function quoteBox(quote: Quote, context: PosterContext): Box | undefined {
  if (!quote.id) return undefined
  const { text, picture, gift } = quotedContent(quote)
  const what = gift ? `${gift.giftName} x${gift.count}` : picture ? '[图片]' : text
  const said = quote.fromUserRoleName ? `${hideLongStr(quote.fromUserRoleName, 4)}: ${what}` : what
  const words = textBox(said, 440, { size: 22, colour: context.colours.quiet, lines: 1 }, context)
  return {
    width: words.width + 40,
    height: 56,
    paint(pen, x, y) {
      fillBox(pen, [x, y, words.width + 40, 56], 12, context.colours.quote)
      words.paint(pen, x + 20, y + (56 - words.height) / 2)
    },
  }
}

function paintFace(pen: Pen, row: ChatRow, x: number, y: number, { lookOf }: PosterSession, context: PosterContext) {
  const look = lookOf(row.fromUserRoleId)
  const face = context.picture(look?.avatar || row.fromUserHeadIcon)
  if (face) paintPicture(pen, face, [x, y, AVATAR, AVATAR], AVATAR / 2)
  else fillBox(pen, [x, y, AVATAR, AVATAR], AVATAR / 2, context.colours.blank)
  const frame = context.picture(look?.avatarFrame)
  if (frame) pen.drawImage(frame.image, x - EDGE, y - EDGE, AVATAR + 2 * EDGE, AVATAR + 2 * EDGE)
}

/** Tells words that were said out of character. */
const MARK = { width: 80, height: 28 }

/** A message with its sender; its parts stand at the sender's side. */
function saidBox(row: ChatRow, isMe: boolean, session: PosterSession, context: PosterContext): Box {
  const { colours } = context
  const { message, quote } = readRow(row)
  const isOutOfCharacter = Number(row.fromRoleType) === FromRoleType.SKIN_OFF
  const content = contentBox({ message, isMe, isOutOfCharacter, text: row.payloadText }, context)
  const look = { size: 22, colour: colours.quiet, lines: 1 }
  const name = row.fromUserRoleName + (row.fromPid ? `  (${row.fromPid})` : '')
  const parts = [
    ...(session.isGroup ? [textBox(name, 500, look, context)] : []),
    content,
    quoteBox(quote, context) ?? [],
  ].flat()
  const height = parts.reduce((sum, part) => sum + part.height + 8, -8)
  // The faces are asked for while the poster is laid out.
  const { avatar, avatarFrame } = session.lookOf(row.fromUserRoleId) ?? {}
  context.picture(avatar || row.fromUserHeadIcon)
  context.picture(avatarFrame)
  const mark = isOutOfCharacter ? context.picture(colours.mark) : undefined
  return {
    width: POSTER_WIDTH,
    height: Math.max(height, AVATAR),
    paint(pen, _x, y) {
      const start = EDGE + AVATAR + 16
      paintFace(pen, row, isMe ? POSTER_WIDTH - EDGE - AVATAR : EDGE, y, session, context)
      for (const part of parts) {
        part.paint(pen, isMe ? POSTER_WIDTH - start - part.width : start, y)
        if (mark && part === content) {
          const beside = start + part.width + 10
          pen.drawImage(mark.image, isMe ? POSTER_WIDTH - beside - MARK.width : beside, y, MARK.width, MARK.height)
        }
        y += part.height + 8
      }
    },
  }
}

function rowBox(row: ChatRow, session: PosterSession, context: PosterContext): Box | undefined {
  const { message } = readRow(row)
  const line = systemLine(message, row.msgType)
  if (line) return line.parts.length ? centred(line.parts.map(({ text }) => text).join(''), context) : undefined
  const isMe = session.isGroup ? sameId(row.fromUserRoleId, session.myRoleId) : row.msgType === DisplayType.OWN
  if (row.msgType !== DisplayType.PLOT && message.kind !== LOCAL_GROUP_NOTICE)
    return saidBox(row, isMe, session, context)
  const wide = message.kind === LOCAL_GROUP_NOTICE ? noticeBox : plotBox
  const box = wide({ message, isMe, isOutOfCharacter: false, text: row.payloadText }, context)
  return { ...box, paint: (pen, _x, y) => box.paint(pen, (POSTER_WIDTH - box.width) / 2, y) }
}

/** What others have sent may be anything: a message that can't be read or drawn leaves the others alone. */
function attempt<Result>(work: () => Result) {
  try {
    return work()
  } catch (error) {
    console.warn('A message is missing on the poster', error)
    return undefined
  }
}

function header({ title, myName }: PosterSession, context: PosterContext): Box {
  const { colours } = context
  const look = { lines: 1, centred: true }
  const name = textBox(title, 600, { ...look, size: 30, colour: colours.headerText }, context)
  const identity = textBox(`当前身份：${myName}`, 600, { ...look, size: 24, colour: colours.identity }, context)
  return {
    width: POSTER_WIDTH,
    height: HEADER,
    paint(pen, x, y) {
      fillBox(pen, [x, y, POSTER_WIDTH, HEADER], 0, colours.header)
      fillBox(pen, [x, y + HEADER - 1, POSTER_WIDTH, 1], 0, colours.headerLine)
      name.paint(pen, (POSTER_WIDTH - name.width) / 2, y + 18)
      identity.paint(pen, (POSTER_WIDTH - identity.width) / 2, y + 66)
    },
  }
}

const TABS = 88

/** Which half of the conversation it is, as the chat says it. */
function stageBand(stage: Stage, context: PosterContext): Box {
  const { colours } = context
  const [edge, width] = [36, 226]
  const labels = stageTabs.map(([name, label]) => {
    const isShown = name === stage
    const colour = isShown ? colours.tabShown : colours.tab
    return { isShown, box: textBox(label, width, { size: 28, colour }, context) }
  })
  return {
    width: POSTER_WIDTH,
    height: TABS,
    paint(pen, x, y) {
      fillBox(pen, [x, y, POSTER_WIDTH, TABS], 0, colours.bar)
      fillBox(pen, [x, y + TABS - 1, POSTER_WIDTH, 1], 0, colours.headerLine)
      for (const [index, { isShown, box }] of labels.entries()) {
        const left = x + edge + width * index
        if (isShown) fillBox(pen, [left, y + 16, width, 56], 14, colours.tabGround)
        if (index) fillBox(pen, [left - 1, y + 27, 2, 32], 0, '#dfdfdf')
        box.paint(pen, left + (width - box.width) / 2, y + (TABS - box.height) / 2)
      }
    },
  }
}

export interface Poster {
  height: number
  /** To be drawn one after another: each knows its place. */
  parts: ((pen: Pen) => void)[]
}

const LOWEST = 1000

/** A conversation as one tall picture, in the order of the rows. */
export function layOutPoster(rows: ChatRow[], session: PosterSession, context: PosterContext): Poster {
  const heads = [header(session, context), ...(session.stage ? [stageBand(session.stage, context)] : [])]
  const boxes = [column(heads), ...rows.flatMap(row => attempt(() => rowBox(row, session, context)) ?? [])]
  let y = 0
  const parts = boxes.map(box => {
    const top = y
    y += box.height + GAP
    return (pen: Pen) => attempt(() => box.paint(pen, 0, top))
  })
  const height = Math.ceil(Math.max(LOWEST, y + GAP))
  const ground = (pen: Pen) => fillBox(pen, [0, 0, POSTER_WIDTH, height], 0, context.colours.page)
  return { height, parts: [ground, ...parts] }
}
