import { CustomMessageType as Kind } from '@/base/enums'
import { card } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { ApprenticeApplyExtra } from '.'

export const sendApprenticeApplyMessage = createSender<
  Pick<ApprenticeApplyExtra, 'declaration' | 'apprenticeApplyId'> & Partial<Pick<ApprenticeApplyExtra, 'cardItem'>>
>(({ cardItem = {}, declaration, apprenticeApplyId }) => ({
  ...card(
    Kind.APPRENTICE_CARD_APPLY,
    'apprentice_apply',
    '[师徒关系申请]',
    { cardItem, declaration, apprenticeApplyId },
    '[师徒关系] 对方向你发来一个申请',
  ),
  failure: '',
}))
