import { CustomMessageType as Kind } from '@/base/enums'
import { card } from '@/messaging/send/draft'
import { createSender } from '@/messaging/send/sender'
import type { BondApplyExtra, BondReleaseExtra, BondUpgradeExtra } from '.'

type Asked = Pick<BondApplyExtra, 'positionType' | 'declaration' | 'bondApplyId'>

export const sendBondApplyMessage = createSender<Asked & Partial<Pick<BondApplyExtra, 'cardItem' | 'members'>>>(
  ({ cardItem = {}, positionType, members = [], declaration, bondApplyId }) => ({
    ...card(
      Kind.RELATIONSHIP_CARD_APPLY,
      'relationship_apply',
      '[羁绊关系申请]',
      { cardItem, positionType, members, declaration, bondApplyId },
      '[羁绊关系] 对方向你发来一个申请',
    ),
    failure: '',
  }),
)

export const sendBondCancelMessage = createSender<
  Pick<BondReleaseExtra, 'bondApplyId' | 'rescissionType'> & Partial<Pick<BondReleaseExtra, 'cardItem'>>
>(({ cardItem = {}, bondApplyId, rescissionType }) =>
  card(
    Kind.RELATIONSHIP_CARD_CANCEL,
    'relationship_cancel',
    '[羁绊关系解除]',
    { cardItem, bondApplyId, rescissionType },
    '[羁绊关系解除] 对方向你发来一个申请',
  ),
)

export const sendBondUpgradeMessage = createSender<
  Pick<BondUpgradeExtra, 'bondRelationId'> & Partial<Pick<BondUpgradeExtra, 'cardItem'>>
>(({ cardItem = {}, bondRelationId }) =>
  card(
    Kind.RELATIONSHIP_CARD_UPGRADE,
    'relationship_upgrade',
    '[羁绊关系升星]',
    { cardItem, bondRelationId },
    '[羁绊关系升星] 对方升阶了你们的羁绊',
  ),
)
