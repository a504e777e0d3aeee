import type { CustomMessageType as Kind } from '@/base/enums'
import { toldBy, type Application } from '../../apprenticeship/applications'
import { text } from '../../arguments'
import type { Database } from '../../database'
import { itemRecord, type ItemRow } from '../../items/items'
import { userRoleRow } from '../../roles/user-roles'
import type { Card } from '../card'

const applicationOf = (database: Database, id: unknown) =>
  database.one<Application>('select * from apprenticeApplications where id = ?', text(id))

/** Disciples find their masters on the square, too. */
export const apprenticeship: Card<typeof Kind.APPRENTICE_CARD_APPLY> = {
  between: 'anybody',
  tell({ apprenticeApplyId }, { role, receiver }, database) {
    const application = applicationOf(database, apprenticeApplyId)
    if (application?.discipleId !== role || application.masterId !== receiver) return undefined
    const item = database.one<ItemRow>('select * from items where id = ?', application.itemId)!
    const [disciple, master] = [userRoleRow(database, role)!, userRoleRow(database, receiver)!]
    return {
      declaration: application.declaration,
      cardItem: {
        ...itemRecord(item),
        userRoleId: role,
        roleName: disciple.name,
        roleHeadIcon: disciple.roleHeadIcon,
        pid: disciple.pid,
        receiveUserRoleId: receiver,
        receiveRoleName: master.name,
        receivePid: master.pid,
        receiveRoleHeadIcon: master.roleHeadIcon,
        receiveUserId: master.userId,
      },
    }
  },
  once: ({ apprenticeApplyId }) => [apprenticeApplyId],
  state({ apprenticeApplyId }, database) {
    const application = applicationOf(database, apprenticeApplyId)
    return (application && toldBy(application)) ?? {}
  },
}
