import { CustomMessageType as Kind } from '@/base/enums'
import { getCompressedUrl } from '@/base/picture-address'
import { imageInfo } from '@/host/media'
import { toast } from '@/host/notices'
import { CheckedType } from '@/messaging/send/content-check'
import { custom, push, withExtra } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'

export const sendDiceMessage = createSender<{ diceNumber: number }>(({ diceNumber }) => ({
  ...custom('dice', String(diceNumber)),
  kind: Kind.CUSTOM_EXPRESSION,
  push: push('[骰子]'),
  check: { content: 'dice', messageType: CheckedType.DICE },
  usageEvent: 'Send_message_Chat',
}))

interface Size {
  width: number
  height: number
}

const sendCustomEmoji = createSender<{ emojiUrl: string } & Size>(({ emojiUrl, width, height }) => {
  const emoji = { type: 'customEmoji', url: emojiUrl, w: width, h: height } as const
  return {
    ...custom('customEmoji', emojiUrl, JSON.stringify(emoji)),
    ...withExtra(Kind.CUSTOM_EXPRESSION, emoji),
    push: push('[自定义表情]'),
    failure: '发送失败，请稍后再试',
  }
})

type CustomEmoji = Omit<Parameters<typeof sendCustomEmoji>[0], keyof Size> & Partial<Size>

/** Reads the picture's size where the caller does not know it. */
export async function sendCustomEmojiMessage({ width, height, ...message }: CustomEmoji) {
  if (width && height) return sendCustomEmoji({ ...message, width, height })
  const size = await imageInfo(getCompressedUrl(message.emojiUrl)).catch(() => {
    toast('发送失败，请稍后再试')
    throw new Error('获取图片信息失败')
  })
  return sendCustomEmoji({ ...message, width: size.width, height: size.height })
}
