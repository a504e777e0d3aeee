/*
 * Fills one user's chat list by sending a message from each of a range of numbered strangers,
 * straight through the server's messaging.
 */
import { CustomMessageType, FromRoleType } from '@/base/enums'
import { accountId, roleId } from '../server/ids'
import { seededRoleId } from '../server/seed/role-id'
import type { Services } from '../tests/fresh-services'

/** With so few friends strangers stand in the same list. */
export const PHONE = '13800000011'

/** A message of each of so many strangers. */
export function fillChats({ world }: Services, from: number, to: number) {
  // The end is not included, so 0 to 200 and then 200 to 2000 make 2000 different strangers, none
  // of them twice.
  for (let n = from; n < to; n++) {
    const customData = {
      fromRoleType: FromRoleType.SKIN_ON,
      imMsgZovType: CustomMessageType.C2C_MESSAGE,
      extra: '{}',
      fromUserRoleId: roleId(`stranger ${n}`),
      fromUserRoleName: `路过的第 ${n} 位旅人`,
      fromUserHeadIcon: '/content/portraits/alice.webp',
      fromPid: String(10_000_000 + n),
      toUserRoleId: seededRoleId('11/hades'),
      toUserRoleName: '哈迪斯',
    }
    const text = `[微笑] 第 ${n} 句话，说得长一些，一行也写不下，要在后面省略掉`
    world.messaging.sendAs(accountId(`stranger ${n}`), { userID: accountId(PHONE), text, customData })
  }
}
