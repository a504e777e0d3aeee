import { CustomMessageType as Kind } from '@/base/enums'
import { custom, push, withExtra } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { ActExtra } from '.'

/** The act that two roles play from now on. */
export const sendActMessage = createSender<{ act: ActExtra }>(({ act }) => ({
  ...custom('immersion_act', '[剧幕消息]'),
  ...withExtra(Kind.IMMERSION_PLOT_CONTENT, act),
  push: push('[剧幕消息]'),
}))
