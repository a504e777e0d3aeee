import { chatApi } from '@/api'
import { FromRoleType } from '@/base/enums'
import { createThrottle } from '@/base/timing'
import type { Senders } from '@/features/chat-input/senders'
import { sendCustomEmojiMessage, sendDiceMessage } from '@/messages/kinds/expressions/send'
import { sendAudioMessage, sendImageMessage, sendTextMessage, sendVideoMessage } from '@/messages/kinds/talk/send'
import { writeQuote } from '@/messages/quote'
import { chooseChatImage, chooseChatVideo } from '@/messaging/send/choose'
import type { SendContext } from '@/messaging/send/context'
import { useChatStore } from '@/stores/chat'
import type { Reply } from './use-reply'

interface Options {
  /** Undefined, after a word to the user, where nothing can be sent. The action is what the user was about to do. */
  context(action: string, text?: string): SendContext | undefined
  reply: Reply
  /** A text is on its way. */
  onText?(sending: Promise<unknown>, text: string): void
}

const DICE_PAUSE = 400

/** The pickers themselves tell what went wrong. */
const pick = <Picked>(picker: Promise<Picked>) => picker.catch(() => undefined)

/**
 * How every chat page answers its composer: `<ChatReplyInner :senders>`. A page adds what it leads to besides. Each
 * message shows at once and tells by itself when it fails.
 */
export function useSenders({ context, reply, onText }: Options) {
  const { chatReplyData } = useChatStore()
  const roleType = () => chatReplyData.roleType
  const throwDice = createThrottle()
  let isSendingEmoji = false

  return {
    text(text) {
      const to = context('发送', text)
      const chatReferenceObj = writeQuote(reply.quote.value)
      const extraData = { type: 'chatReferenceObj', chatReferenceObj } as const
      const sending = to && sendTextMessage({ ...to, text, roleType: roleType(), extraData })
      if (!sending) return false
      onText?.(sending, text)
      reply.clear()
      return true
    },

    plotLine(text, plotId) {
      const to = context('互动')
      if (!to || !sendTextMessage({ ...to, text, roleType: FromRoleType.ADD_PLOT })) return false
      if (Number(plotId) !== -1) chatApi.plotSend({ plotId }).catch(() => {})
      return true
    },

    async picture() {
      const to = context('发送')
      const picked = to && (await pick(chooseChatImage('album')))
      if (picked) void sendImageMessage({ ...to, res: picked[0], image: picked[1], roleType: roleType() })
    },

    async video() {
      const to = context('发送')
      const res = to && (await pick(chooseChatVideo('album')))
      if (res) void sendVideoMessage({ ...to, res, roleType: roleType() })
    },

    voice(audioFile, duration) {
      const to = context('发送')
      if (to) void sendAudioMessage({ ...to, audioFile, duration, roleType: roleType() })
    },

    dice() {
      const to = context('互动')
      const diceNumber = Math.floor(Math.random() * 6) + 1
      if (to) throwDice(() => sendDiceMessage({ ...to, diceNumber, roleType: roleType() }), DICE_PAUSE)
    },

    async emoji({ emoji: emojiUrl }) {
      const to = context('发送')
      if (!to || !emojiUrl || isSendingEmoji) return
      isSendingEmoji = true
      await sendCustomEmojiMessage({ ...to, emojiUrl, roleType: roleType() }).catch(() => {})
      isSendingEmoji = false
    },
  } satisfies Senders
}
