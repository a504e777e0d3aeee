/*
 * Carries requests to tie or release a bond from the asking to the last answer. The handlers for
 * pairs and groups differ in what they are sent, and share offerBond, askRelease and the two
 * answer functions. An answer finds its request by requestFor and goes to takeAnswer, which runs
 * sealBond or releaseAgreed once everybody has agreed. The detail pages read the same requests and
 * show how each one stands.
 */
import { bondRows } from '@/api/operations/bonds'
import { DAY } from '@/base/durations'
import { flag, text, whole } from '../arguments'
import { dateText } from '../date-text'
import { checkNotShielded } from '../friends/shields'
import { checkMayTie } from '../friends/teens'
import { answer, Refusal, type Call } from '../handler'
import { offerBond, sealBond, Situation, tellPair } from './binding'
import { RETAIN_DAYS, selectBonds, shownFace, twoSides, type BondRow } from './bonds'
import { cardLook, GROUP, PAIR } from './cards'
import { bondFor, placesIn } from './members'
import { askRelease, releaseAgreed, RELEASE_FEE } from './releasing'
import { answerOf, requestFor, settle, statusOf, stateOf, takeAnswer } from './requests'

/**
 * The test for acting: the role in use must itself be concerned.
 */
const ofRole =
  ({ roleId }: Call) =>
  ({ userRoleId }: { userRoleId: string }) =>
    userRoleId === roleId
/**
 * The wider test for reading: any role of the account opens the page, even while another one is
 * acting.
 */
const ofAccount =
  ({ account }: Call) =>
  ({ userId }: { userId: string }) =>
    userId === account.id

/** Whether the bond is tied now. */
function answerOffer(call: Call, id: unknown, agrees: boolean) {
  const found = requestFor(call, id, 'bind', ofRole(call))
  const { userRoleId: applicant } = found.request
  // The applicant is not checked against itself; takeAnswer refuses its answer anyway.
  if (agrees && applicant !== call.roleId) checkNotShielded(call.database, call.roleId, applicant, '绑定')
  // Agreeing ties the role to everyone in the request, so each of them is checked and not just the
  // applicant. These checks come before takeAnswer, which would already store the answer.
  if (agrees) for (const { userRoleId } of found.roles) checkMayTie(call.database, call.roleId, userRoleId, '绑定')
  const isTied = takeAnswer(call, found, agrees, (request, roles) => sealBond(call, request, roles))
  // Told only after takeAnswer has returned: it throws for a request that is over or already
  // answered, and then no message goes out.
  if (!agrees) tellPair(call, call.roleId, applicant, Situation.NOT_BOUND)
  return { isAllPass: flag(isTied) }
}

/** Whether the bond is released now. */
function answerRelease(call: Call, id: unknown, agrees: boolean) {
  const found = requestFor(call, id, 'release', ofRole(call))
  const { userRoleId: applicant } = found.request
  // releaseAgreed ends the other open requests about this bond, and takeAnswer then marks this one
  // as accepted.
  const isReleased = takeAnswer(call, found, agrees, request => releaseAgreed(call, request))
  if (!agrees) tellPair(call, call.roleId, applicant, Situation.NOT_RELEASED)
  // Once released, the applicant hears from each of the other roles, not just from the one that
  // answered last.
  for (const { userRoleId } of isReleased ? found.roles : [])
    if (userRoleId !== applicant) tellPair(call, userRoleId, applicant, Situation.RELEASED)
  return { isAllPass: flag(isReleased) }
}

export const binding = answer(bondRows, {
  relationshipApply({ toUserRoleId, bondCardId, positionType, declaration }, call) {
    const own = whole(positionType, 1, 1, 2)
    // A pair has the places 1 and 2, so the partner gets what is left: 3 - 1 = 2, or 3 - 2 = 1.
    const members = [
      { userRoleId: call.roleId, positionType: own },
      { userRoleId: text(toUserRoleId), positionType: 3 - own },
    ]
    return { bondApplyId: offerBond(call, bondCardId, declaration, members) }
  },

  relationshipGroupApply({ members, bondCardId, declaration }, call) {
    const places = placesIn(members)
    // placesIn makes an empty list of anything but an array, so that is refused here as well.
    if (!places.some(ofRole(call))) throw new Refusal('请完整选择好友至卡面头衔位置')
    return { bondApplyId: offerBond(call, bondCardId, declaration, places) }
  },

  /** Nobody has got to know of it. */
  relationshipRevoke({ bondApplyId }, call) {
    const { request, roles } = requestFor(call, bondApplyId, 'bind', ofRole(call))
    // requestFor admits everyone concerned, but only the applicant may take the request back.
    if (request.userRoleId !== call.roleId) throw new Refusal('该申请不存在')
    // The applicant's own answer is passed over, because `ask` notes it as agreed by default. One
    // answer from anybody else is enough to refuse.
    if (stateOf(request) !== 'open' || roles.some(role => role.agrees !== null && role.userRoleId !== call.roleId))
      throw new Refusal('对方已处理该申请')
    settle(call, request, 'ended')
  },

  relationshipAccept: ({ bondApplyId }, call) => answerOffer(call, bondApplyId, true),
  relationshipRefuse: ({ bondApplyId }, call) => answerOffer(call, bondApplyId, false),
  relationshipGroupAccept: ({ applyId }, call) => answerOffer(call, applyId, true),
  // `void` drops the result, so a group's refusal answers nothing, while that of a pair answers
  // `isAllPass`.
  relationshipGroupRefuse: ({ applyId }, call) => void answerOffer(call, applyId, false),

  relationshipApplyDetail({ bondApplyId }, call) {
    const { request, roles } = requestFor(call, bondApplyId, 'bind', ofAccount(call))
    return {
      bondApplyId: request.id,
      status: statusOf(request),
      userRoleId: request.userRoleId,
      groupMembers: roles.length > 2 ? roles.map(role => ({ ...role, status: answerOf(request, role) })) : [],
    }
  },
})

/**
 * The days kept come from RETAIN_DAYS, but the 24 hours are plain words: a change of ANSWER_WITHIN
 * does not reach them.
 */
const RELEASE_RULES =
  '<p><b>协商解除</b>：所有人都同意后，羁绊才会解除。24 小时内没有处理的申请会自动失效。</p>' +
  '<p><b>强制解除</b>：无需对方同意，申请人支付解除费后立即解除。</p>' +
  `<p>解除后，羁绊道具销毁，羁绊从榜单移除。羁绊值保留 ${RETAIN_DAYS} 天，期间用同样的羁绊卡重新绑定即可恢复。</p>`

/** What both pages of a release tell of its bond. */
const releaseOf = (bond: BondRow) => ({
  ...RELEASE_FEE,
  retainDay: RETAIN_DAYS,
  rescissionDesc: RELEASE_RULES,
  bondTime: dateText(bond.createdAt).slice(0, 10),
  timeDesc: `${Math.max(1, Math.ceil(((bond.releasedAt ?? Date.now()) - bond.createdAt) / DAY))}天`,
  bondCardName: bond.name,
  bondCardImage: shownFace(bond),
  bondValue: bond.bondValue,
  ...cardLook(bond),
})

export const releasing = answer(bondRows, {
  queryBondRescissionDetail({ bondRelationId }, call) {
    // bondFor also finds a released bond that is not yet gone, so its members can still open this
    // page.
    const { bond, members } = bondFor(call, bondRelationId, ofAccount(call))
    return { ...releaseOf(bond), groupMembers: cardLook(bond).bondType === GROUP ? members : [] }
  },

  applyRescission: (args, call) => askRelease(call, args),
  relationshipGroupRescission: (args, call) => askRelease(call, args),
  applyRescissionPass: ({ bondApplyId }, call) => answerRelease(call, bondApplyId, true),
  applyRescissionRefuse: ({ bondApplyId }, call) => answerRelease(call, bondApplyId, false),
  relationshipGroupRescissionAccept: ({ applyId }, call) => answerRelease(call, applyId, true),
  relationshipGroupRescissionRefuse: ({ applyId }, call) => void answerRelease(call, applyId, false),

  queryliftBondDetail({ bondApplyId }, call) {
    const { request, roles } = requestFor(call, bondApplyId, 'release', ofAccount(call))
    const [bond] = selectBonds(call.database, 'where bonds.id = ?', request.bondId)
    // The bond is read without bondFor, whose refusal of bonds gone for good does not apply here.
    // releaseOf counts begun days up to the release, or up to now: 25 hours give 2, and a bond
    // just tied gives 1.
    const release = releaseOf(bond!)
    // The first side fills the `lift` fields and the second the `liftReceive` ones, which stay
    // undefined if there is no second.
    const [one, other] = twoSides(roles, request.userRoleId)
    return {
      ...release,
      status: statusOf(request),
      applyType: one!.positionType,
      declaration: request.words,
      groupMembers: release.bondType === PAIR ? [] : roles.map(role => ({ ...role, status: answerOf(request, role) })),
      liftUserRoleId: one!.userRoleId,
      liftRoleName: one!.roleName,
      liftRoleHeadIcon: one!.roleHeadIcon,
      liftPid: one!.pid,
      liftReceiveUserRoleId: other?.userRoleId,
      liftReceiveRoleName: other?.roleName,
      liftReceiveRoleHeadIcon: other?.roleHeadIcon,
      liftReceivePid: other?.pid,
    }
  },
})
