import { CustomMessageType } from '@/base/enums'
import type { World } from '../world'

/** The operators' word to one account. */
export const sendSystemNotice = (
  { messaging }: Pick<World, 'messaging'>,
  userID: string,
  title: string,
  text: string,
) =>
  messaging.pushNotice({
    userID,
    text,
    customData: { imMsgZovType: CustomMessageType.NOTICE_SYSTEM, extra: JSON.stringify({ title }) },
  })
