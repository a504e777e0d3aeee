import { ResultCode } from '@/base/enums'
import { handOver } from '@/host/hand-overs'
import { call, type Arguments } from '../module'
import type { Reply } from '../operation'
import { apprenticeshipRows } from '../operations/apprenticeship'
import { collectionRows } from '../operations/collections'
import { giftRows } from '../operations/gifts'
import { userRoleRows } from '../operations/user-roles'
import { session } from '../session'

/** Takes a role of the catalogue on; the page shell congratulates on the next page. */
export async function selectRole(args: Arguments<typeof userRoleRows.selectRole>) {
  const reply = await call(userRoleRows.selectRole, args)
  const role = reply.data
  if (role && [role.isShowNewPlanet, role.isShowUserNum].some(flag => Number(flag) === 1)) {
    handOver.leave('choosenRoleHodler.value', role)
  }
  if (role?.id) session.addUserRoleId(role.id)
  return reply
}

interface CollectionDraft {
  requestId?: string
  userRoleId: string | undefined
  title: string
  desc: string
  topics: unknown
  coverImage?: string
  /** Older name of `coverImage`. */
  coverImg?: string
  coCreatorRoleIds?: string[] | null
  defaultImgIndex?: number | null
}

const collectionBody = ({ coverImage, coverImg, defaultImgIndex, ...draft }: CollectionDraft) => ({
  ...draft,
  coverImage: coverImage || coverImg || undefined,
  defaultImgIndex: defaultImgIndex ?? undefined,
})

export const createCollection = (draft: CollectionDraft) => call(collectionRows.createCollection, collectionBody(draft))

export const updateCollection = (draft: CollectionDraft & { postListId: string }) =>
  call(collectionRows.updateCollection, { ...collectionBody(draft), postListId: draft.postListId })

/** Resolves too when the application has already been settled: `code` tells. */
export const apprenticeAgree = (args: Arguments<typeof apprenticeshipRows.apprenticeAgree>): Promise<Reply> =>
  call(apprenticeshipRows.apprenticeAgree, args).catch(refusal => {
    if (refusal.code === ResultCode.ALREADY_SETTLED) return refusal
    throw refusal
  })

/** Gives a gift on any occasion and takes over the new balances. */
export async function giveGift2025(args: Arguments<typeof giftRows.giveGift2025>) {
  const reply = await call(giftRows.giveGift2025, args)
  const { usableQib, usableStar } = reply.data ?? {}
  const balances = { ...(usableQib != null && { usableQib }), ...(usableStar != null && { usableStar }) }
  if (Object.keys(balances).length) session.setUser(balances)
  return reply
}
