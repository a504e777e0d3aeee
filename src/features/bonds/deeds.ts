import { userApi } from '@/api'
import { quietly } from '@/api/quietly'
import { session } from '@/api/session'
import { bondRows } from '@/api/operations/bonds'
import type { BondMember, BondRelation, BondReleaseAsked } from '@/api/records/bond'
import type { Item } from '@/api/records/item'
import type { RoleFace } from '@/api/records/role'
import { BondReleaseType } from '@/base/enums'
import { sameId } from '@/base/ids'
import { randomId } from '@/base/random-ids'
import { timeout } from '@/base/timing'
import { events } from '@/host/events'
import { toast } from '@/host/notices'
import { sendBondApplyMessage, sendBondCancelMessage, sendBondUpgradeMessage } from '@/messages/kinds/bonds/send'
import type { RoleRef } from '@/messages/roles'
import { createDeed, letter } from '@/messaging/deeds/deed'
import type { SendContext, SentRow } from '@/messaging/send/context'
import { retryFailedMessage } from '@/messaging/send/sender'
import { forgetUnsent, shownByItsChat } from '@/messaging/send/unsent'
import { keepDraft, keptDraft } from '@/messaging/store/drafts'
import { AccountChanged } from '@/messaging/sync/account'
import { useUserStore } from '@/stores/user'

/** A role with its account. */
export type BondRole = RoleFace & { userId: string }
/** A role in its place on a card, from 1. */
export type PlacedRole = Pick<BondMember, 'positionType'> & BondRole

type Card = Pick<Item, 'itemId' | 'name' | 'imageUrl'> & Partial<Item>
type Offer = Parameters<typeof sendBondApplyMessage>[0]

const refOf = ({ userRoleId, roleName, roleHeadIcon, pid }: RoleFace): RoleRef => ({
  userRoleId,
  userRoleName: roleName,
  userHeadIcon: roleHeadIcon,
  userNum: '',
  pid,
})
export const between = (from: RoleFace, { userId, ...to }: BondRole): SendContext => ({
  toId: userId,
  fromRole: refOf(from),
  toRole: refOf(to),
})

/** Where the words of an offer are kept while they are written. */
export const wordsKey = (from: RoleRef, to: RoleRef) => `bond-declaration-${from.userRoleId}-${to.userRoleId}`

/** What becomes of the messages of offers, by the offer. */
const sendings = new Map<string, Promise<unknown>>()
/** Resolves when the other one is going to hear of an offer; rejects when it was withdrawn, of which the user knows. */
export const offerSent = ({ bondApplyId }: { bondApplyId: string }) => sendings.get(bondApplyId)

const TRIES = 3
const PAUSE = 0.8

/** Who has never heard of an offer can't answer it: after three failures it is withdrawn, and can be made anew. */
function sendOrWithdraw(offer: Offer) {
  const sending = sendInTime(offer)
  sendings.set(offer.bondApplyId, sending)
  return sending
}
async function sendInTime({ list = shownByItsChat, ...offer }: Offer) {
  const userId = session.userId()
  let row: SentRow | undefined
  const watched = { ...list, add: (added: SentRow) => (row = list.add(added)) }
  try {
    return await sendBondApplyMessage({ ...offer, list: watched })
  } catch (error) {
    if (!row || error instanceof AccountChanged) throw error // it goes out at the next login
    for (let tries = 1; tries < TRIES && row.status === 'failed'; tries++) {
      await timeout(PAUSE)
      await retryFailedMessage(row)
    }
    if (row.status !== 'failed') return row
    const { bondApplyId, fromRole } = offer
    try {
      await quietly(() => userApi.relationshipRevoke({ userRoleId: (fromRole as RoleRef).userRoleId!, bondApplyId }))
    } catch {
      return row // without a connection: the message goes out as soon as there is one
    }
    forgetUnsent(row)
    list.remove(row)
    const key = wordsKey(offer.fromRole as RoleRef, offer.toRole!)
    const words = { id: randomId(), content: JSON.stringify({ text: offer.declaration }) }
    if (!keptDraft(userId, key)) await keepDraft(userId, key, words)
    toast('网络波动，发送失败，请重新尝试')
    throw error
  }
}

const tellOffered = () => toast('发送羁绊申请成功')
const askPair = createDeed(
  'bond-offer',
  bondRows.relationshipApply,
  ({ bondApplyId }, { offer }: { offer: Omit<Offer, 'bondApplyId'> }) =>
    letter(sendOrWithdraw, { ...offer, bondApplyId }),
  { done: offer => offerSent(offer)?.then(tellOffered, () => {}) },
)

/** Offers a bond to one role. Resolves when the back end has taken the offer and its message is on its way. */
export const offerBond = ({
  cardItem,
  from,
  to,
  positionType,
  declaration,
  requestId,
}: {
  cardItem: Card
  /** That of the draft. */
  requestId: string
  /** The own role. */
  from: RoleFace
  to: BondRole
  /** The own role's place on the card. */
  positionType: number
  declaration: string
}) =>
  askPair(
    {
      userRoleId: from.userRoleId,
      toUserRoleId: to.userRoleId,
      bondCardId: cardItem.itemId,
      positionType,
      declaration,
      requestId,
    },
    { offer: { ...between(from, to), cardItem, positionType, declaration } },
  )

const askGroup = createDeed(
  'group-bond-offer',
  bondRows.relationshipGroupApply,
  ({ bondApplyId }, { offers }: { offers: Omit<Offer, 'bondApplyId'>[] }) =>
    offers.map(offer => letter(sendBondApplyMessage, { ...offer, bondApplyId })),
  { done: tellOffered },
)

/**
 * The same to several at once: `members` has a role for each place of the card, the own one (`from`) too. Messages that
 * fail go out again by themselves.
 */
export const offerGroupBond = ({
  cardItem,
  from,
  members,
  declaration,
  requestId,
}: {
  cardItem: Card
  requestId: string
  from: RoleFace
  members: PlacedRole[]
  declaration: string
}) =>
  askGroup(
    {
      userRoleId: from.userRoleId,
      bondCardId: cardItem.itemId,
      declaration,
      requestId,
      members: members.map(({ userRoleId, positionType }) => ({ userRoleId, positionType })),
    },
    {
      offers: othersOf(members, from.userRoleId).map(to => ({
        ...between(from, to),
        cardItem,
        positionType: '',
        members,
        declaration,
      })),
    },
  )

const othersOf = <Role extends RoleFace>(roles: Role[], userRoleId: string) =>
  roles.filter(role => !sameId(role.userRoleId, userRoleId))

/** All who are in a bond. */
export const rolesOf = (bond: Partial<BondRelation>): BondRole[] =>
  bond.groupMembers?.length
    ? bond.groupMembers
    : [
        {
          userId: bond.userId ?? '',
          userRoleId: bond.userRoleId ?? '',
          pid: bond.pid ?? '',
          roleName: bond.roleName ?? '',
          roleHeadIcon: bond.roleHeadIcon ?? '',
        },
        {
          userId: bond.receiveUserId ?? '',
          userRoleId: bond.receiveUserRoleId ?? '',
          roleName: bond.receiveRoleName ?? '',
          roleHeadIcon: bond.receiveRoleHeadIcon ?? '',
          pid: bond.receivePid ?? '',
        },
      ]

/** The user's own role in a bond: the current one, else another; without one the user only looks on. */
export function ownRoleIn(bond: Partial<BondRelation> = {}) {
  const { user, userRole } = useUserStore()
  const own = rolesOf(bond).filter(({ userId }) => sameId(userId, user.id))
  return own.find(({ userRoleId }) => sameId(userRoleId, userRole.id)) ?? own[0]
}

interface ToOthers {
  /** One for each of the other members. */
  to: SendContext[]
  cardItem: Pick<BondRelation, 'bondCardName' | 'bondCardImage'>
}

/** Tells them in the name of one of them. */
const toOthers = (bond: Partial<BondRelation>, userRoleId: string): ToOthers => {
  const roles = rolesOf(bond)
  const me = roles.find(role => sameId(role.userRoleId, userRoleId))!
  const { bondCardName = '', bondCardImage = '' } = bond
  return { to: othersOf(roles, userRoleId).map(role => between(me, role)), cardItem: { bondCardName, bondCardImage } }
}

type Release = ToOthers & { rescissionType: number }
const tellOfRelease = ({ bondApplyId, unreached = [] }: BondReleaseAsked, { to, ...release }: Release) =>
  to
    .filter(({ toRole }) => !unreached.includes(toRole!.userRoleId!))
    .map(context => letter(sendBondCancelMessage, { ...context, ...release, bondApplyId }))

const releaseEnding = {
  nameOf: ({ cardItem }: Release) => cardItem.bondCardName,
  done(_: unknown, { cardItem, rescissionType }: Release) {
    const isForced = rescissionType === BondReleaseType.FORCED
    toast(`「${cardItem.bondCardName}」${isForced ? '强制解除成功' : '解除申请已发送'}`, { ms: 3000 })
    events.emit('BONDS_CHANGED')
  },
}
const releasePair = createDeed('bond-release', bondRows.applyRescission, tellOfRelease, releaseEnding)
const releaseGroup = createDeed(
  'group-bond-release',
  bondRows.relationshipGroupRescission,
  tellOfRelease,
  releaseEnding,
)

/**
 * Asks the others to release a bond, or ends it at the price that the user has been shown (`BondReleaseType`): once for
 * each `requestId`.
 */
export const releaseBond = (
  bond: Partial<BondRelation> & Pick<BondRelation, 'bondRelationId'>,
  asked: {
    userRoleId: string
    rescissionType: number
    rescissionPrice: number
    currencyType: number
    starLimit: number
    rescissionDeclaration?: string
    requestId: string
  },
) => {
  const release = bond.groupMembers?.length ? releaseGroup : releasePair
  const { bondRelationId } = bond
  return release(
    { rescissionDeclaration: '', ...asked, bondRelationId },
    { ...toOthers(bond, asked.userRoleId), rescissionType: asked.rescissionType },
  )
}

const raise = createDeed(
  'bond-star',
  bondRows.bondDrillUpgrade,
  ({ drillLevel }, { to, cardItem, bondRelationId }: ToOthers & { bondRelationId: string }) =>
    to.map(context =>
      letter(sendBondUpgradeMessage, { ...context, bondRelationId, cardItem: { ...cardItem, drillLevel } }),
    ),
  {
    nameOf: ({ cardItem }) => cardItem.bondCardName,
    done(_, { cardItem }) {
      toast(`「${cardItem.bondCardName}」升星成功`, { ms: 3000 })
      events.emit('BONDS_CHANGED')
    },
  },
)

/** Raises a bond to its next star, in the name of the own role in it. */
export const raiseStar = (bond: BondRelation) => {
  const { bondRelationId } = bond
  const { userRoleId } = ownRoleIn(bond)!
  return raise({ userRoleId, bondRelationId }, { ...toOthers(bond, userRoleId), bondRelationId })
}
