import { chatApi } from '@/api'
import type { CollectedEmoji, OfficialEmoji } from '@/api/records/emoji'
import { FromRoleType } from '@/base/enums'
import { createThrottle } from '@/base/timing'
import type { Recording } from '@/host/media'
import { sendCustomEmojiMessage, sendDiceMessage } from '@/messages/kinds/expressions/send'
import type { TalkExtra } from '@/messages/kinds/talk'
import { sendAudioMessage, sendImageMessage, sendTextMessage, sendVideoMessage } from '@/messages/kinds/talk/send'
import { writeQuote } from '@/messages/quote'
import { chooseChatImage, chooseChatVideo } from '@/messaging/send/choose'
import type { SendContext } from '@/messaging/send/context'
import { useChatStore } from '@/stores/chat'
import type { Reply } from './use-reply'

interface Options {
  /** Undefined, after a word to the user, where nothing can be sent. The action is what the user was about to do. */
  context(action: string): SendContext | undefined
  reply: Reply
}

type Source = 'album' | 'camera'

const DICE_PAUSE = 400

/** The pickers themselves tell what went wrong. */
const pick = <Picked>(picker: Promise<Picked>) => picker.catch(() => undefined)

/** What the composer asks a chat page to send. Each message shows at once and tells by itself when it fails. */
export function useSenders({ context, reply }: Options) {
  const { chatReplyData, setChatReplyData } = useChatStore()
  const roleType = () => chatReplyData.roleType
  const throwDice = createThrottle()

  function submit() {
    const to = context('发送')
    if (!to) return
    const { text } = chatReplyData
    const extraData: TalkExtra = { type: 'chatReferenceObj', chatReferenceObj: writeQuote(reply.quote.value) }
    if (!sendTextMessage({ ...to, text, roleType: roleType(), extraData })) return
    setChatReplyData({ text: '' })
    reply.clear()
  }

  function sendPlotLine(text: string, plotId: number | string) {
    const to = context('互动')
    if (!to) return
    if (Number(plotId) !== -1) chatApi.plotSend({ plotId }).catch(() => {})
    sendTextMessage({ ...to, text, roleType: FromRoleType.ADD_PLOT })
  }

  async function sendImage(source: Source) {
    const to = context('发送')
    const picked = to && (await pick(chooseChatImage(source)))
    if (picked) void sendImageMessage({ ...to, res: picked[0], image: picked[1], roleType: roleType() })
  }

  async function sendVideo(source: Source) {
    const to = context('发送')
    const res = to && (await pick(chooseChatVideo(source)))
    if (res) void sendVideoMessage({ ...to, res, roleType: roleType() })
  }

  function sendVoice(audioFile: Recording, duration: number) {
    const to = context('发送')
    if (to) void sendAudioMessage({ ...to, audioFile, duration, roleType: roleType() })
  }

  function sendDice() {
    const to = context('互动')
    const diceNumber = Math.floor(Math.random() * 6) + 1
    if (to) throwDice(() => sendDiceMessage({ ...to, diceNumber, roleType: roleType() }), DICE_PAUSE)
  }

  let isSendingEmoji = false
  async function sendEmoji(emoji: CollectedEmoji | OfficialEmoji) {
    const to = context('发送')
    if (!to || !emoji.emoji || isSendingEmoji) return
    isSendingEmoji = true
    await sendCustomEmojiMessage({ ...to, emojiUrl: emoji.emoji, roleType: roleType() }).catch(() => {})
    isSendingEmoji = false
  }

  return { submit, sendPlotLine, sendImage, sendVideo, sendVoice, sendDice, sendEmoji }
}
