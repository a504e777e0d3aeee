import { HelloSource } from '@/base/enums'
import { writeExtra } from '@/base/read-extra'
import { toast } from '@/host/notices'
import type { PickedImage, PickedVideo, Recording } from '@/messaging/client/types'
import { CheckedType } from '@/messaging/send/content-check'
import { custom, push } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { TalkExtra } from '.'

const sendText = createSender<{ text: string; extraData?: TalkExtra }>(({ text, extraData = {} }) => ({
  element: 'Text',
  payload: { text },
  extra: JSON.stringify(extraData),
  push: push(text),
  check: { content: text, messageType: CheckedType.TEXT },
  skipsModeration: true,
  usageEvent: 'Send_message_Chat',
}))

/** Answers null for an empty text, which the composer then keeps. */
export function sendTextMessage(message: Parameters<typeof sendText>[0]) {
  const text = message.text.trim()
  if (text) return sendText({ ...message, text })
  toast('不允许发送空内容')
  return null
}

interface ImageSize {
  width: number
  height: number
}

/** Takes what `chooseChatImage` answers. */
export const sendImageMessage = createSender<{ res: PickedImage; image: ImageSize }>(({ res, image }) => {
  const url = res.tempFilePaths[0]!
  const entry = { url, imageUrl: url, width: image.width, height: image.height }
  return {
    element: 'Image',
    payload: { file: res },
    localPayload: {
      imageInfoArray: [
        { ...entry, type: 0, sizeType: 1 },
        { ...entry, type: 2, sizeType: 2 },
        { ...entry, type: 1, sizeType: 3 },
      ],
    },
    push: push('[图片]'),
    usageEvent: 'Send_Media_Chat',
  }
})

/** Takes what `chooseChatVideo` answers. */
export const sendVideoMessage = createSender<{ res: PickedVideo }>(({ res }) => ({
  element: 'Video',
  payload: { file: res },
  localPayload: { videoUrl: res.tempFilePath, snapshotUrl: res.thumbTempFilePath ?? '' },
  push: push('[视频]'),
  failure: '视频发送失败，请稍后再试',
}))

/** `duration` in seconds. */
export const sendAudioMessage = createSender<{ audioFile: Recording; duration: number }>(({ audioFile, duration }) => ({
  element: 'Audio',
  payload: { file: audioFile },
  localPayload: { remoteAudioUrl: audioFile.tempFilePath, second: duration },
  extra: writeExtra({ duration } satisfies TalkExtra),
  push: ({ sender }) => ({ title: sender, description: `[语音] ${duration}"` }),
}))

/** Never drawn: it tells both sides that the greeting began with a match. */
export const sendMatchCardMessage = createSender(() => ({
  ...custom('kuolieMatchCard'),
  extra: JSON.stringify({ helloSource: HelloSource.KUOLIE, kuolieMatchCardMessage: true } satisfies TalkExtra),
  push: push('[扩列匹配卡]'),
  failure: '匹配卡发送失败，请稍后重试',
}))
