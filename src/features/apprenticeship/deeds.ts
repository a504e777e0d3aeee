import { apprenticeshipRows } from '@/api/operations/apprenticeship'
import type { MasterDiscipleRelation } from '@/api/records/apprenticeship'
import type { Item } from '@/api/records/item'
import type { RoleFace } from '@/api/records/role'
import { FromRoleType } from '@/base/enums'
import { between, type BondRole as TiedRole } from '@/features/bonds/deeds'
import { toast } from '@/host/notices'
import { sendApprenticeApplyMessage } from '@/messages/kinds/apprenticeship/send'
import { sendTextMessage } from '@/messages/kinds/talk/send'
import { createDeed, letter } from '@/messaging/deeds/deed'
import type { SendContext } from '@/messaging/send/context'

type Card = Pick<Item, 'itemId' | 'name' | 'imageUrl'> & Partial<Item>

const ask = createDeed(
  'apprentice-application',
  apprenticeshipRows.apprenticeApply,
  ({ masterDiscipleApplyId }, { to, ...written }: { to: SendContext; cardItem: Card; declaration: string }) =>
    letter(sendApprenticeApplyMessage, { ...to, ...written, apprenticeApplyId: masterDiscipleApplyId }),
  { done: () => toast('发送拜师申请成功') },
)

/** Asks a role to become the master of an own one (`from`), with a gift of the bag. */
export const askMaster = ({
  from,
  to,
  cardItem,
  declaration,
  source,
  requestId,
}: {
  from: RoleFace
  to: TiedRole
  cardItem: Card
  declaration: string
  /** That of the draft. */
  requestId: string
  /** 2: found on the square. */
  source: number
}) =>
  ask(
    {
      masterUserRoleId: to.userRoleId,
      discipleUserRoleId: from.userRoleId,
      giftId: cardItem.itemId,
      applicationMessage: declaration,
      source,
      requestId,
    },
    { to: between(from, to), cardItem, declaration },
  )

const sayFarewell = (_: unknown, { to, text }: { to: SendContext; text: string }) =>
  text ? letter(sendTextMessage, { ...to, text, roleType: FromRoleType.SKIN_OFF }) : []

const expel = createDeed('apprentice-expelled', apprenticeshipRows.expelMaster, sayFarewell, {
  done: () => toast('逐出成功'),
})
const exit = createDeed('apprentice-left', apprenticeshipRows.exitMaster, sayFarewell, {
  done: () => toast('退出成功'),
})

const rolesOf = ({ masterInfo: master, discipleInfo: disciple }: MasterDiscipleRelation) => ({
  master: {
    userId: master.masterUserId,
    userRoleId: master.masterUserRoleId,
    pid: master.masterPid,
    roleName: master.masterRoleName,
    roleHeadIcon: master.masterRoleHeadIcon,
  },
  disciple: {
    userId: disciple.discipleUserId,
    userRoleId: disciple.discipleUserRoleId,
    pid: disciple.disciplePid,
    roleName: disciple.discipleRoleName,
    roleHeadIcon: disciple.discipleRoleHeadIcon,
  },
})

/** What both ways out ask the back end. */
export const partingOf = (id: string, relation: MasterDiscipleRelation, byMaster: boolean, farewell: string) => {
  const { master, disciple } = rolesOf(relation)
  return {
    myUserRoleId: (byMaster ? master : disciple).userRoleId,
    masterDiscipleRelationId: id,
    masterUserRoleId: master.userRoleId,
    discipleUserRoleId: disciple.userRoleId,
    exitDeclaration: farewell,
  }
}

/** The master expels its disciple, or the disciple leaves; the other one reads the last words in the chat, if there are any. */
export function part(id: string, relation: MasterDiscipleRelation, byMaster: boolean, farewell: string) {
  const { master, disciple } = rolesOf(relation)
  const end = byMaster ? expel : exit
  return end(partingOf(id, relation, byMaster, farewell), {
    to: byMaster ? between(master, disciple) : between(disciple, master),
    text: farewell,
  })
}
