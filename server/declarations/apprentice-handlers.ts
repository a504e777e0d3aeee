import { apprenticeshipRows } from '@/api/operations/apprenticeship'
import type { ApprenticeConditions } from '@/api/records/apprenticeship'
import { text, whole } from '../arguments'
import { notAskedYet } from '../apprenticeship/applications'
import { masterValue } from '../apprenticeship/gains'
import { apprenticeConditions, countDisciples, masterConditions, masterOf, seatsOf } from '../apprenticeship/rules'
import { dateText } from '../date-text'
import { answer, Refusal, type Call } from '../handler'
import { userRoleRow } from '../roles/user-roles'
import { declarationOf, declare, declaredWords, ownDeclaration, pageOfSquare, takeBack } from './declarations'

/** As the app numbers them: 1 seeks a master, 2 takes disciples. */
const kindOf = (type: unknown) => (whole(type) === 2 ? 'master' : 'disciple')

const verdict = (conditions: { name: string; satisfied: boolean }[], message = ''): ApprenticeConditions => ({
  canApply: conditions.every(({ satisfied }) => satisfied),
  message,
  conditions: conditions.map(({ name, satisfied }) => ({ conditionName: name, satisfied })),
})

const asMaster = ({ database, roleId }: Call) => verdict(masterConditions(database, userRoleRow(database, roleId)!))

function publish(call: Call, type: unknown, content: unknown) {
  const { database, roleId } = call
  const kind = kindOf(type)
  const words = declaredWords(content)
  if (kind === 'master' && !asMaster(call).canApply) throw new Refusal('你暂还不满足成为师父的条件~')
  if (kind === 'disciple' && masterOf(database, roleId)) throw new Refusal('这个角色已经有师父了')
  declare(database, roleId, kind, words)
}

export const apprenticeDeclarations = answer(apprenticeshipRows, {
  publishApprenticeDeclaration: ({ declarationType, declarationContent }, call) =>
    publish(call, declarationType, declarationContent),

  updateApprenticeDeclaration({ declarationType, declarationContent, declarationId }, call) {
    ownDeclaration(call, declarationId)
    publish(call, declarationType, declarationContent)
  },

  queryApprenticeDeclarationDetail({ declarationType }, { database, roleId }) {
    const declaration = declarationOf(database, roleId, kindOf(declarationType))
    return declaration ? { declarationId: declaration.id, declarationContent: declaration.content } : null
  },

  queryApprenticeDeclarationList(args, call) {
    const { database } = call
    const kind = kindOf(args.declarationType)
    return pageOfSquare(call, kind, args, (entry, { unread }) => ({
      declarationId: entry.id,
      userId: entry.userId,
      userRoleId: entry.userRoleId,
      userNum: String(entry.userNum),
      userRoleName: entry.roleName,
      pid: entry.pid,
      avatarUrl: entry.roleHeadIcon,
      signature: entry.signature,
      createdAt: dateText(entry.createdAt),
      publishTime: dateText(entry.publishedAt).slice(0, 16),
      declarationContent: entry.content,
      characterCategoryThree: entry.workId,
      unread,
      ...(kind === 'master' && {
        emptySlotCount: Math.max(0, seatsOf(entry) - countDisciples(database, entry.userRoleId)),
        masterValue: masterValue(database, entry.userRoleId),
      }),
    }))
  },

  deleteApprenticeDeclaration: ({ declarationId }, call) => takeBack(call, declarationId),

  checkApprenticeMasterCondition: (_, call) => asMaster(call),

  checkApprenticeCondition({ masterUserRoleId, discipleUserRoleId }, { database, roleId }) {
    const [master, disciple] = [masterUserRoleId, discipleUserRoleId].map(id => userRoleRow(database, text(id)))
    if (!master || !disciple || master.isHide || disciple.isHide) throw new Refusal('该角色不存在')
    const conditions = apprenticeConditions(database, master, disciple)
    if (disciple.id !== roleId) return verdict(conditions)
    // The refusals speak to who wants to be the disciple.
    const own = [...conditions, notAskedYet(database, master.id, disciple.id)]
    return verdict(own, own.find(({ satisfied }) => !satisfied)?.refusal)
  },
})
