/*
 * Answers what roles ask about apprenticeships: applying, agreeing, refusing, and parting again.
 * An application only promises its gift; the gift leaves the bag when the master agrees, and the
 * conditions are checked anew at that point because days may lie between. Each answer goes through
 * the same lookup, which accepts the master asked and an application still open. Parting works on
 * the apprenticeship itself, found by the acting role's side of it.
 */
import { apprenticeshipRows } from '@/api/operations/apprenticeship'
import { ItemType, ResultCode } from '@/base/enums'
import { text, textUpTo, whole } from '../arguments'
import { checkMayAgree, checkNotShielded } from '../friends/shields'
import { answer, Refusal, type Call } from '../handler'
import { recordId } from '../ids'
import { takeFromBag } from '../items/bag'
import { apprenticeSign, type ItemRow } from '../items/items'
import { userRoleRow } from '../roles/user-roles'
import { count } from '../tasks/progress'
import {
  befriend,
  endInVain,
  endOthers,
  NO_GIFT,
  notAskedYet,
  settle,
  Situation,
  Status,
  statusOf,
  tellSituation,
  unpromised,
  type Application,
} from './applications'
import { beginApprenticeship, EXPELLED, LEFT, OVER, type Apprenticeship } from './apprenticeships'
import { thankMaster } from './gains'
import { obstacle } from './rules'

const LONGEST_DECLARATION = 20
const LONGEST_FAREWELL = 30

/**
 * The type is part of the condition, so another kind of item can't be offered as an apprentice's
 * gift.
 */
const itemRow = ({ database }: Call, id: string) =>
  database.one<ItemRow>('select * from items where id = ? and type = ?', id, ItemType.APPRENTICESHIP)

/** An application in which the acting role has a part. */
function applicationOf({ database, roleId, checked }: Call, id: unknown, part = 'in (masterId, discipleId)') {
  checked(id)
  // `part` is pasted into the query, so it must stay a fixed text from this code. By default it
  // reads `? in (masterId, discipleId)`, for the master alone `? = masterId`.
  const application = database.one<Application>(
    `select * from apprenticeApplications where id = ? and ? ${part}`,
    ...[text(id), roleId],
  )
  // An unknown id and one that concerns other roles get the same refusal.
  if (!application) throw new Refusal('该拜师申请不存在')
  return application
}

const VOID = '该拜师申请已失效'

/** For the master asked, as long as nothing has come of it. */
function openApplicationOf(call: Call, id: unknown) {
  const application = applicationOf(call, id, '= masterId')
  // Goes by the clock as well as by the row, so an overdue application is closed even before
  // `endUnanswered` has reached it.
  const status = statusOf(application)
  if (status === Status.ACCEPTED || status === Status.REFUSED) throw new Refusal('该拜师申请已处理')
  if (status !== Status.OPEN) throw new Refusal(VOID, ResultCode.ALREADY_SETTLED)
  return application
}

export const applications = answer(apprenticeshipRows, {
  apprenticeApply({ masterUserRoleId, giftId, applicationMessage, source }, call) {
    const { database, account, roleId } = call
    const declaration = textUpTo(LONGEST_DECLARATION, applicationMessage, '拜师宣言')
    const [master, disciple] = [userRoleRow(database, text(masterUserRoleId)), userRoleRow(database, roleId)!]
    if (!master || master.isHide) throw new Refusal('该角色不存在')
    if (!declaration) throw new Refusal('请先填写宣言!')
    checkNotShielded(database, roleId, master.id, '拜师')
    // The first hindrance found is the one told, so the order of these checks decides which
    // message a client sees.
    const inTheWay = obstacle(database, master, disciple)
    if (inTheWay) throw new Refusal(inTheWay.refusal)
    const { satisfied, refusal } = notAskedYet(database, master.id, roleId)
    if (!satisfied) throw new Refusal(refusal)
    const gift = itemRow(call, text(giftId))
    if (!gift) throw new Refusal('请选择一个拜师礼~')
    // Counts the gifts minus the account's open applications that offer the same item. With 2 held
    // and 2 open, 0 are left and a third is refused.
    if (unpromised(database, account.id, gift.id) < 1) throw new Refusal('背包里没有多余的这份拜师礼了')

    const masterDiscipleApplyId = recordId()
    database.insert('apprenticeApplications', {
      id: masterDiscipleApplyId,
      masterId: master.id,
      discipleId: roleId,
      itemId: gift.id,
      declaration,
      source: whole(source, 1, 1, 2),
      createdAt: Date.now(),
    })
    return { masterDiscipleApplyId }
  },

  apprenticeAgree({ masterDiscipleApplyId }, call) {
    const { database } = call
    const application = openApplicationOf(call, masterDiscipleApplyId)
    const { masterId, discipleId, itemId } = application
    checkMayAgree(database, masterId, discipleId, '收徒')
    // Read afresh: since the application either side may have hidden the role or found somebody
    // else.
    const [master, disciple] = [userRoleRow(database, masterId)!, userRoleRow(database, discipleId)!]
    const isHopeless = disciple.isHide || obstacle(database, master, disciple)
    // The bag is touched last, and not at all when the apprenticeship is hopeless anyway, so no
    // gift is lost for nothing.
    if (isHopeless || !takeFromBag(database, disciple.userId, itemId, 1, '送上拜师礼')) {
      // Handed to the refusal instead of being run before the throw, since the application must
      // end up void although the call fails. `NO_GIFT` is the reason only if the gift was what was
      // missing.
      const end = () => endInVain(call, application, isHopeless ? undefined : NO_GIFT)
      throw new Refusal(VOID, ResultCode.ALREADY_SETTLED, null, end)
    }
    // Has to precede `endOthers`, which voids the disciple's open applications and would otherwise
    // take this one for one of them.
    settle(call, application, Status.ACCEPTED)
    // Comes before the thanks, which add to the guard value of a lasting row, and before
    // `endOthers`, which counts the master's disciples.
    beginApprenticeship(database, masterId, discipleId, itemId)
    const gift = itemRow(call, itemId)!
    thankMaster(database, discipleId, masterId, {
      name: gift.name,
      picture: apprenticeSign(gift),
      count: 1,
      worth: gift.masterValue,
    })
    tellSituation(call, masterId, application, { situationType: Situation.ACCEPTED })
    befriend(call, application)
    endOthers(call, application)
    count(call, discipleId, 'apprentice', masterId)
  },

  apprenticeRefuse({ masterDiscipleApplyId }, call) {
    const application = openApplicationOf(call, masterDiscipleApplyId)
    // The gift was never taken, so nothing is given back. It is free for another master as soon as
    // this is no longer open.
    settle(call, application, Status.REFUSED)
    tellSituation(call, application.masterId, application, { situationType: Situation.REFUSED })
  },

  queryApprenticeApplyStatus: ({ masterDiscipleApplyId }, call) => ({
    status: statusOf(applicationOf(call, masterDiscipleApplyId)),
  }),
})

/** One that lasts, in which the acting role has this part. */
function apprenticeshipOf({ database, roleId, checked }: Call, id: unknown, part: 'masterId' | 'discipleId') {
  checked(id)
  // One that has ended is not found, so nobody can part twice or change how it ended.
  return database.one<Apprenticeship>(
    `select * from apprenticeships where id = ? and ${part} = ? and endedAt is null`,
    ...[text(id), roleId],
  )
}

function part(call: Call, id: unknown, exitDeclaration: unknown, by: typeof LEFT | typeof EXPELLED) {
  // The reason decides the side: who leaves must be the disciple, who expels must be the master.
  const apprenticeship = apprenticeshipOf(call, id, by === LEFT ? 'discipleId' : 'masterId')
  textUpTo(LONGEST_FAREWELL, exitDeclaration, '最后说的话')
  if (!apprenticeship) throw new Refusal(OVER)
  // The row stays with its guard value, for `beginApprenticeship` to take up if the disciple
  // returns in time.
  call.database.run(
    'update apprenticeships set endedAt = ?, endedBy = ? where id = ?',
    ...[Date.now(), by, apprenticeship.id],
  )
  // Sent from the acting role, so it reaches the other of the two, whichever side has parted.
  tellSituation(call, call.roleId, apprenticeship, { situationType: Situation.ENDED, subSituationType: by })
}

export const partings = answer(apprenticeshipRows, {
  // Answers with a flag and a message where the parting itself would refuse.
  validateExpel({ masterDiscipleRelationId }, call) {
    const canExpel = Boolean(apprenticeshipOf(call, masterDiscipleRelationId, 'masterId'))
    return { canExpel, message: canExpel ? '' : OVER }
  },

  // The acting role is the master here, and it is the disciple who is sent away.
  expelMaster: ({ masterDiscipleRelationId, exitDeclaration }, call) =>
    part(call, masterDiscipleRelationId, exitDeclaration, EXPELLED),

  exitMaster: ({ masterDiscipleRelationId, exitDeclaration }, call) =>
    part(call, masterDiscipleRelationId, exitDeclaration, LEFT),
})
