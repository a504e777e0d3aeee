import type { BondRelation } from '@/api/records/bond'
import type { Flag } from '@/api/records/common'
import type { FriendRelation } from '@/api/records/friend'
import type { Item } from '@/api/records/item'
import type { MatchQuestion } from '@/api/records/match'
import type { PostCollection } from '@/api/records/post'
import type { Role, RoleFace, UserRole } from '@/api/records/role'
import type { ContactExtra } from '@/messages/kinds/shares'
import type { RoleRef } from '@/messages/roles'

// What pages are opened with, where it doesn't fit into their row of the table in `routes.ts`.

// Chats

/** A chat that opens on a message which a search has found. */
interface FoundQuery {
  /** In seconds; the chat begins there. */
  searchtime?: number
  /** The message's row; without it the first one from that time on is meant. */
  searchid?: string
}

export interface ChatQuery extends FoundQuery {
  sid: string
  /** 1: the two roles are no friends. Unless it is told, the list of friends knows. */
  hello?: Flag
  /** The user's own name for the other role. */
  nickname?: string
  /** Under this `pid` the page keeps which message is being answered. */
  peerPid?: string
  unreadCount?: number
  /** A `HelloSource`. */
  helloSource?: Flag
  chatObj?: { meRole: RoleRef; peerRole: RoleRef; peerUserId: string }
  peerUserId?: string
  question?: MatchQuestion
  pagefrom?:
    | 'search-history-msg'
    | 'click-sendGift-btn'
    | 'open-gift-modal'
    | 'click-match-btn'
    | 'kuolie-message-list'
    | 'click-causalTalk-btn'
    | 'apprentice-platform'
}

/** The messages that concern the user are told by their sequences, with "," between. */
export interface GroupChatQuery extends FoundQuery {
  sid: string
  unread?: number
  noticeMsgs?: string
  atMsgs?: string
  giftMsgs?: string
  redPacketMsgs?: string
  exclusiveRedPacketMsgs?: string
  groupName?: string
  memberCount?: number
  pagefrom?: 'search-history-msg'
}

/** Where a group was found. */
type GroupSource = 'kuolie-search' | 'apprentice-platform' | 'kuolie-explore'

export interface GroupProfileQuery {
  id: string
  /** 1: opened from outside the group. */
  ingroup: Flag
  isAdmin?: Flag
  /** 1: the current role acts; else that of `meInfo`. */
  userChoose?: 1
  meInfo?: Pick<UserRole, 'id' | 'pid' | 'level' | 'roleName' | 'roleHeadIcon'>
  from?: GroupSource
}

export interface GroupJoinQuery {
  groupId: string
  /** The role that asks to join. */
  roleId: string
  from?: GroupSource
}

export interface MuteQuery {
  groupId: string
  /** The role that acts. */
  handlerUserRoleId: string
  disposedUserRoleId: string
}

/** What members of these levels are called in a group. */
export interface GroupTitleQuery {
  id: string
  /** The owner's role. */
  meid: string
  levelStageId: string
  /** Of two digits. */
  levelStart: string
  levelEnd: string
  rank: string
}

/** An item to give away; the type alone stands for any of its kind. */
export type GivenItem = Pick<Item, 'type'> & Partial<Item>

/** Whom a role or a group is recommended to: a group, or a role with its account. */
export type RecommendReceiver = ContactExtra & { peerUserId?: string }

export interface FriendListQuery {
  from?: 'gift' | 'house' | 'recommend'
  /** Binds the page to this role. */
  meroleid?: string
  /** What is given. Of bond cards without an `itemId` the user chooses one from the bag. */
  gift?: GivenItem
  recommend?: RecommendReceiver
  userHouseId?: string
  houseName?: string
  appearanceImage?: string
  /** The code of a hint that shows once. */
  newbieToast?: 'postOne' | 'reply'
}

export interface SceneQuery {
  mode: 'add' | 'edit'
  myUserRoleId: string
  theaterId: string
  storyId: string
  /** From 1. */
  sceneOrder: number
  editId?: string
  editTitle?: string
  editContent?: string
  editBackgroundImage?: string
}

export interface GameQuery {
  groupId: string
  isInviter: boolean
  fromUserRoleId: string
  toUserRoleId: string
  fromUserPid?: string
  toUserPid?: string
  /** The invitation. */
  messageId?: string
}

/** Who alone may open a red packet in a group. */
export interface ExclusiveReceiver {
  designatedUserRoleId: string
  designatedUserRoleName: string
  designatedUserRoleAvatar: string
  designatedUserPid: string
  designatedUserId: string
}

export interface RedPacketQuery extends Partial<ExclusiveReceiver> {
  /** A `RedPacketType`. */
  packetType: -1 | 1 | 3
  merole: Pick<UserRole, 'id' | 'roleHeadIcon' | 'roleName' | 'pid'>
  /** To one role. */
  peerRole?: RoleRef
  peerUserId?: string
  /** To a group. */
  sid?: string
}

export interface RedPacketDetailQuery {
  /** 1: to one role, 2: to a group. */
  type?: 1 | 2
  redPacketId: string
  /** The role that looks. */
  userRoleId: string
  isExclusive?: boolean
}

// Friends and bonds

export interface FriendRequestQuery {
  /** The other role. */
  id: string
  /** The role that asks, else the current one. */
  meRoleId?: string
  /** A `FriendAddSource`. */
  addSource?: number
  fromKuolieChat?: boolean
  /** 0: to be written, 1: received, 2: sent. */
  verifyStatus?: 0 | 1 | 2
  requestId?: string
  addWording?: string
}

/** To apply for a bond or an apprenticeship. */
export interface ApplicationQuery {
  carditem?: Pick<Item, 'itemId' | 'name' | 'imageUrl' | 'num'> & Partial<Item>
  fromroleid: string
  fromrolename?: string
  frompid?: string
  fromroleicon?: string
  toroleid: string
  torolename?: string
  topid?: string
  toroleicon?: string
  touserid: string
}

export interface BondApplicationQuery extends ApplicationQuery {
  selectedFriends: (RoleFace & { userId: string })[]
}

export interface BondCardQuery {
  bondCardId: string
  bondCardName: string
  bondCardImage: string
  remark: string
}

/** With `bondCard` to apply for the release of a bond, with `bondApplyId` to answer. */
export interface BondReleaseQuery {
  /** A `BondReleaseType`. */
  type?: 1 | 2
  applicant?: 1 | 2
  bondCard?: Pick<BondRelation, 'bondRelationId' | 'bondCardName' | 'positionType' | 'groupMembers'> &
    Partial<BondRelation>
  bondApplyId?: string
  operatorUserRoleId?: string
}

// Posts

export interface PostQuery {
  id: string
  /** 2: the planet's feed, 3: that of friends. */
  requestSource?: 1 | 2 | 3
  replyCount?: number
  /** Pinned in the list that it was opened from. */
  currentIsTop?: Flag
  /** What the user wants to do at once: the page opens its composer, or the gifts. */
  intent?: 'comment' | 'gift'
}

export interface PublishQuery {
  /** Changes this post, which is handed over as "again-edit-post". */
  postId?: string
  /** A `PostType` code. */
  type?: number
  topic?: string
  /** A pairing. */
  cpId?: string
  /** A picture to begin with: a role's card, or one made of messages. */
  cardImage?: string
  fromCard?: true
  fromMsgPoster?: true
  /** Of the current role: the post joins it. */
  collection?: Pick<PostCollection, 'id' | 'title'>
}

export interface CollectionInviteQuery {
  /** The collection's owner, whose friends they are. */
  userRoleId: string
  /** Chosen on an earlier visit. */
  selectedList: FriendRelation[]
  /** Who writes for the collection already. */
  agreedList: (string | Pick<RoleFace, 'userRoleId'>)[]
}

/** A collection as its page shows it before it has read it. */
export interface CollectionQuery {
  colldata: { collectionstr: { id: string; title: string; desc: string; num: number }; userRoleId: string }
}

export interface CollectionPostsQuery {
  id: string
  num: number
  mode: 'add' | 'remove'
  ownerRoleId: string
  canRemoveAll: Flag
}

export interface ReportQuery {
  type:
    | 'role'
    | 'post'
    | 'reply'
    | 'roleHeadEntrepot'
    | 'expandDeclaration'
    | 'groupDeclaration'
    | 'discipleDeclaration'
    | 'masterDeclaration'
  /** The reported role. */
  userRoleId?: string
  /** The role that reports. */
  userFromRoleId?: string
  postId?: string
  replyId?: string
  roleHeadEntrepotId?: string
  /** A declaration. */
  businessId?: string
}

// Roles

export interface RoleChoiceQuery {
  /** 1: a new user's first choice. */
  new?: Flag
  close?: Flag
  disabledRoleId?: string
  onlyMyRoles?: Flag
  expandDeclarationRole?: Flag
}

export interface RoleByWorkQuery extends RoleChoiceQuery {
  /** What a beginner is to bring a role to. */
  newbieToast?: 'postOne' | 'postTwo' | 'postThree'
}

export interface RoleQuery {
  roleId: string
  avatar?: string
  isHide?: Flag
  new?: Flag
  closeable?: Flag
  /** A `RoleChooserMode`. */
  cb?: -1 | 0 | 2 | 11
}

/** A `ROLE_CREATE_TYPE`. */
export type RoleKind = number

export interface RoleFormQuery {
  type: RoleKind
  applyId?: string
  readonly?: 1
  edit?: 1
  /** Categories of the first and of the second level. */
  c1?: string
  c2?: string
}

/** A role of the catalogue with the avatar that was chosen for it. */
export interface AvatarQuery {
  role: Pick<Role, 'id' | 'name' | 'descr'> & { headIcon?: string; headIconid?: string }
}

/** A played role whose avatar is to change. */
export interface OwnAvatarQuery {
  pathdata: {
    userRoleId: string
    userRoleInfo: Pick<UserRole, 'id' | 'roleId' | 'roleName' | 'roleDescr' | 'roleHeadIcon'> & Partial<UserRole>
  }
}

// Tools

/** Only the ratio of the two counts. */
export interface CropQuery {
  destWidth: number
  /** The height. */
  rectWidth: number
}

/** What the gallery shows alone. */
export interface GalleryQuery {
  subject?: string
  state?: string
  scene?: string
  picture?: string
}
