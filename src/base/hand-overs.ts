import type { Post } from '@/api/records/post'
import type { ChosenRole } from '@/api/records/role'

/** The new signature of a role's card. */
export interface SavedMotto {
  userRoleId: string
  /** In ms. */
  savedAt: number
  signatureTitle: string
  signatureContent: string
}

/** What one page leaves on the device for another, which may open much later: every name with its value. */
export interface HandOvers {
  /** A post to be edited: the composer opens with it. */
  'again-edit-post': Post
  /** A post as it stands now: the page of its versions lists it first. */
  'lastest-edit-post': Post
  /** The area of the planet that the user has last looked at: a new post goes there. */
  'publish-postType': number
  /** The user has written, changed or deleted a post: the own home reads its lists anew. */
  REFRESH_POST_LIST_ON_SHOW: true
  /** A task leads to a tab page: which hint that page shows. */
  newbieToast: 'postOne' | 'postTwo' | 'postThree' | 'postFour' | 'postFive' | 'postSix' | 'postSeven'
  /** A task wants a match, which needs labels on the card: once they are saved, their page leads on to the match. */
  taskMatchRedirectAfterTagSave: '1'
  /** Shown in place of the back end's, which may be the old one for a while. */
  roleCardMottoUpdate: SavedMotto
  /** A role was taken on: the next page congratulates. */
  'choosenRoleHodler.value': ChosenRole
  /** The path of a picture, for the cropper. */
  'chooseAvaterHolder.chooseImgResult': string
}

const names = {
  'again-edit-post': 1,
  'lastest-edit-post': 1,
  'publish-postType': 1,
  REFRESH_POST_LIST_ON_SHOW: 1,
  newbieToast: 1,
  taskMatchRedirectAfterTagSave: 1,
  roleCardMottoUpdate: 1,
  'choosenRoleHodler.value': 1,
  'chooseAvaterHolder.chooseImgResult': 1,
} satisfies Record<keyof HandOvers, 1>
export const handOverNames = Object.keys(names) as (keyof HandOvers)[]
