import { today } from '../date-text'
import { Refusal, type Call } from '../handler'
import { levelAt } from '../roles/levels'
import { selectUserRoles } from '../roles/user-roles'
import { SIGN_IN, timesDone } from './merits'
import { count, gainExperience, tellOfGain } from './progress'

/** One role of this level, and an account signs in for all of its roles that have reached the other one. */
const OPENS_FOR_ALL = 10
const LEAST = 7

const hasSignedIn = ({ database }: Pick<Call, 'database'>, roleId: string) =>
  timesDone(database, [roleId], 'signIn', today()) > 0

/** The account's roles that sign in together; none while it has to do so for each. */
function rolesTogether({ database, account }: Call) {
  const roles = selectUserRoles(database, 'where userId = ? and not isHide', account.id)
  const levels = roles.map(({ experience }) => levelAt(experience))
  return Math.max(...levels) < OPENS_FOR_ALL
    ? []
    : roles.filter((_, index) => levels[index]! >= LEAST).map(({ id }) => id)
}

export function signInState(call: Call) {
  const isDone = hasSignedIn(call, call.roleId)
  return {
    status: isDone ? 3 : 1,
    statusText: isDone ? '已签到' : '签到',
    isEnableOneSign: rolesTogether(call).includes(call.roleId) ? (1 as const) : (0 as const),
  }
}

export function signIn(call: Call, together: boolean) {
  const { database, roleId } = call
  const roles = together ? rolesTogether(call) : [roleId]
  if (!roles.includes(roleId)) throw new Refusal('该角色还不能一键签到')
  if (hasSignedIn(call, roleId)) throw new Refusal('你已签到，请勿频繁签到！')
  for (const id of roles.filter(id => !hasSignedIn(call, id))) {
    count(call, id, 'signIn')
    const gain = gainExperience(database, id, SIGN_IN.experience)
    if (id === roleId && gain.isNewLevel) tellOfGain(call, gain)
  }
  return { experience: SIGN_IN.experience }
}
