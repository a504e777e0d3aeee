import type { Post } from '@/api/records/post'
import type { ChosenRole } from '@/api/records/role'

/** What a role has just declared. */
export interface SavedMotto {
  userRoleId: string
  /** In ms. */
  savedAt: number
  signatureTitle: string
  signatureContent: string
}

/** What one page leaves on the device for another, which may open much later: every name with its value. */
export interface HandOvers {
  /** The composer changes it. */
  'again-edit-post': Post
  /** The page of a post's versions begins with it. */
  'lastest-edit-post': Post
  /** The area that the user has last looked at: the composer writes for it. */
  'publish-postType': number
  /** The user has written, changed or deleted a post: the own home reads its lists anew. */
  REFRESH_POST_LIST_ON_SHOW: true
  /** What a task sends the user to try: the tab page that opens gives a hint. */
  newbieToast: 'postOne' | 'postTwo' | 'postThree' | 'postFour' | 'postFive' | 'postSix' | 'postSeven'
  /** The page of a card's labels leads on to a match. */
  taskMatchRedirectAfterTagSave: '1'
  /** The back end may tell the old words for a while. */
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
