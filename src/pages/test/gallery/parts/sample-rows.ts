import { CustomMessageType as Kind, FromRoleType, messageTypes } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import type { ChatRow } from '@/messages/chat-row'
import { DisplayType } from '@/messages/system-line'

const me = { fromUserRoleId: 'me', fromUserRoleName: '林黛玉', fromPid: '10001', fromUserHeadIcon: portrait('daji') }
const peer = {
  fromUserRoleId: 'peer',
  fromUserRoleName: '哈姆雷特',
  fromPid: '20002',
  fromUserHeadIcon: portrait('hamlet'),
}

function portrait(name: string) {
  return `/content/portraits/${name}.webp`
}

let count = 0
const now = Math.floor(Date.now() / 1000)

/** A row as the store and the chat page make it. */
export function sampleRow(fields: Partial<ChatRow> & { payload?: string }): ChatRow {
  const own = fields.msgType === DisplayType.OWN
  const id = `C2Cpeer-${1001 + ++count}-${now}-${count}`
  return {
    id,
    messagekey: id,
    conversationID: 'C2Cpeer',
    roleSessionId: 'R2R-me-peer',
    msgFrom: own ? 'own' : 'other',
    status: 'success',
    flow: own ? 'out' : 'in',
    time: now - 60,
    sequence: String(1001 + count),
    timType: messageTypes.MSG_TEXT,
    fromRoleType: String(FromRoleType.SKIN_ON),
    imMsgZovType: String(Kind.C2C_MESSAGE),
    isRevoke: 0,
    extra: '',
    payload: '',
    payloadText: '',
    msgType: DisplayType.PEER,
    toUserRoleName: own ? '哈姆雷特' : '林黛玉',
    ...(own ? me : peer),
    ...fields,
  } as ChatRow
}

export const said = (payloadText: string, fields: Partial<ChatRow> = {}) => sampleRow({ payloadText, ...fields })
export const mine = { msgType: DisplayType.OWN }
export const outOfCharacter = { fromRoleType: String(FromRoleType.SKIN_OFF) }

export const picture = (url: string, width: number, height: number, fields: Partial<ChatRow> = {}) =>
  sampleRow({
    timType: messageTypes.MSG_IMAGE,
    payloadText: '[图片]',
    payload: writeExtra({
      imageInfoArray: [0, 2, 1].map((type, index) => ({
        type,
        sizeType: index + 1,
        width,
        height,
        url,
        imageUrl: url,
      })),
    }),
    ...fields,
  })

const RATE = 8000

/** A low tone of so many seconds, as a sound file. */
function hum(seconds: number) {
  const length = RATE * seconds
  const file = new DataView(new ArrayBuffer(44 + length))
  const write = (at: number, text: string) => [...text].forEach((_, i) => file.setUint8(at + i, text.charCodeAt(i)))
  write(0, 'RIFF')
  file.setUint32(4, 36 + length, true)
  write(8, 'WAVEfmt ')
  ;[16, 0x10001, RATE, RATE, 0x80001].forEach((value, index) => file.setUint32(16 + index * 4, value, true))
  write(36, 'data')
  file.setUint32(40, length, true)
  for (let i = 0; i < length; i++) file.setUint8(44 + i, 128 + 20 * Math.sin(i / 6))
  return `data:audio/wav;base64,${btoa(Array.from(new Uint8Array(file.buffer), byte => String.fromCharCode(byte)).join(''))}`
}

export const voice = (duration: number, fields: Partial<ChatRow> = {}) =>
  sampleRow({
    timType: messageTypes.MSG_SOUND,
    payloadText: `[语音] ${duration}"`,
    payload: writeExtra({ remoteAudioUrl: hum(duration), second: duration }),
    extra: writeExtra({ duration }),
    ...fields,
  })

export const expression = (payload: object, fields: Partial<ChatRow> = {}) =>
  sampleRow({
    timType: messageTypes.MSG_CUSTOM,
    imMsgZovType: String(Kind.CUSTOM_EXPRESSION),
    payload: writeExtra(payload),
    payloadText: '[自定义表情]',
    ...fields,
  })

export const notice = (kind: number, extra: object, fields: Partial<ChatRow> = {}) =>
  sampleRow({ imMsgZovType: String(kind), extra: JSON.stringify(extra), ...fields })
