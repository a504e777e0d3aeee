/** The fields of a post collection that decide its cover; older records name the picture otherwise. */
export interface CollectionCover {
  coverImage?: string | null
  coverImg?: string | null
  image?: string | null
  collectionImage?: string | null
  /** 1 under review, 3 rejected, otherwise approved. */
  imageAuditStatus?: number | string | null
  defaultImgIndex?: number | string | null
}

const UNDER_REVIEW = 1
const REJECTED = 3

const statusOf = (collection: CollectionCover) => Number(collection.imageAuditStatus ?? 0)

export const getCollectionRawCover = ({ coverImage, coverImg, image, collectionImage }: CollectionCover = {}) =>
  coverImage || coverImg || image || collectionImage || ''

export function getDefaultCollectionCover(index?: number | string | null) {
  const number = Number(index)
  return `/static/my/heji/heji_cover_${Number.isInteger(number) && number >= 0 && number <= 6 ? number : 0}.png`
}

/** Until the review only the owner sees an uploaded cover. */
export function getCollectionDisplayCover(collection: CollectionCover = {}, isOwner = false) {
  const status = statusOf(collection)
  const isHidden = status === REJECTED || (status === UNDER_REVIEW && !isOwner)
  return (!isHidden && getCollectionRawCover(collection)) || getDefaultCollectionCover(collection.defaultImgIndex)
}

export const isCollectionCoverAuditPending = (collection: CollectionCover = {}, isOwner = false) =>
  isOwner && statusOf(collection) === UNDER_REVIEW
