import type { AppVersion } from '@/api/records/account'
import type { FriendApplication, FriendRelation, SentRequest } from '@/api/records/friend'
import type { MarqueeInfo } from '@/api/records/gift'
import type { Planet } from '@/api/records/planet'
import type { Post, PostCollection, PostReply } from '@/api/records/post'
import type { UserRole } from '@/api/records/role'
import type { Story } from '@/api/records/script'
import type { Media } from '@/components/media-preview/media-preview.vue'
import type { ExclusiveReceiver } from '@/core/queries'
import type { GameInvite } from '@/features/game/game-invite'
import type { CloudCustomData } from '@/messages/kind'
import type { ApprenticeApplyExtra } from '@/messages/kinds/apprenticeship'
import type { ApplicationFlags, BondApplyExtra } from '@/messages/kinds/bonds'
import type { CollectionInviteExtra } from '@/messages/kinds/invitations'
import type { NewMessageRow } from '@/messages/rows'
import type { Message } from '@/messaging/client/types'

type GameMessage = Message & { meta: CloudCustomData }

/** The message that brought an application of another role. */
interface Brought {
  chat: NewMessageRow
  /** 1 received, 2 sent; received unless told. */
  msgType?: 1 | 2
}
type Application<Extra, Id extends keyof Extra> = Pick<Extra, Id | Extract<keyof Extra, 'cardItem' | 'declaration'>> &
  Brought

/** What the current role has gained. */
export interface RoleLevelUpInfo {
  experience?: number
  /** 1: a new level. */
  isUpgrade?: string | number
  levelFrom?: string | number
  levelTo?: string | number
  roleHeadIcon?: string
  /** Set when a card comes with the level. */
  businessType?: unknown
  cardIcon?: string
  cardName?: string
}

export interface AchievementReachInfo {
  achievementTitle?: string
  /** From 1; picks the medal. */
  difficulty?: number
}

/** What was done to a post from the sheet that shares it. */
type PostAction =
  '推荐加精' | '复制' | '主页置顶' | '取消置顶' | '设为私密' | '取消私密' | '编辑' | '查看编辑记录' | '删除' | '举报'

/** Every app-wide event with its arguments. */
export interface AppEvents {
  // Start, login and account

  /** The start-up has completed. */
  APP_LOADED: []
  /** The app goes on in a newer build or in another window: text that the user has not sent is to be stored now. */
  APP_LEAVES_BUILD: []
  STARTUP_NO_NETWORK: []
  STARTUP_NO_NETWORK_DONE: []
  NO_NETWORK_TIP: []
  NO_LOGIN: []
  NO_SUPPORT_VISIT: []
  DONE_VISITOR_LOGIN: [{ fromUrl: string; routeType: string }]
  DONE_NON_VISITOR_LOGIN: [{ fromUrl: string; routeType: string }]
  /** Log in at the messaging service as this account. */
  SWITCH_TIM_USER: [{ id: string; userSig: string }]

  // What the page in front shows above itself

  FORCE_UPDATE_MODAL_SHOW: [AppVersion]
  /** A moment to ask for a rating has come; the question itself follows after a while. */
  showScoreModalTimer: []
  showScoreModal: []
  SHOW_IOS_PERMISSION_MODAL: [{ title: string; content: string }]
  SHOW_MEDIA_PREVIEW: [{ mediaList: Media[]; initialIndex?: number }]
  SHOW_GLOBAL_MARQUEE: [info: MarqueeInfo, giftType: number, giftLogId: string]
  ROLE_LEVEL_UP: [RoleLevelUpInfo]
  RECEIVE_ACHIEVEMENT_FINISH: [AchievementReachInfo]
  /** The flag: opened from the card in a chat. */
  RECEIVE_RELATIONSHIP_APPLY: [
    Application<BondApplyExtra, 'positionType' | 'members' | 'bondApplyId'>,
    fromCard?: boolean,
  ]
  RECEIVE_APPRENTICE_APPLY: [Application<ApprenticeApplyExtra, 'apprenticeApplyId'>, fromCard?: boolean]

  // Own roles

  /** A role is about to be taken on. */
  DONE_ROLE_SELECT: []
  /** A role was taken on in a dialog: the page in front hints at the new one. */
  PAGE_ONSHOW_MSG_NEW_ROLE: []
  DONE_EDIT_ROLE_INFO: []
  /** The decorations of a role or of its home were changed. */
  ROLE_DRESSED: [userRoleId: string]
  /** An avatar was picked for the role `id`. Every open form with an avatar hears it. */
  userchooseavatarback: [{ role: { id: string; headIcon?: string; headIconid?: string } }]
  /** The path of the cut picture. */
  uAvatarCropper: [path: string]
  stopCurrUpload: []

  /** The back end has refused what the user wanted to do: what they saw may be outdated. */
  CALL_REFUSED: []

  // Friends and follows

  DONE_ACCEPT_ADD_FRIEND: [{ onSyncComplete?: (succeeded: boolean) => void }?]
  /** One of the own roles has asked for a friendship. */
  FRIEND_REQUEST_SENT: [SentRequest]
  DONE_BLACK_LIST_CHANGED: []
  TIM_NOTIFY_FRIEND_LIST_UPDATED: [{ dataList: FriendApplication[]; totalNum: number }]
  FRIEND_DELETE: [{ meId: string; peerId: string }]
  /** The custom data of the notice, with both role ids. */
  FRIEND_LEVEL_UP: [CloudCustomData]
  /** `isMeA`: the own role is side A of the friendship, and its name for the friend is `roleNameBRemark`. */
  FRIEND_REMARK_UPDATED: [
    {
      friendRelationId: string
      meUserRoleId: string
      peerUserRoleId: string
      isMeA: boolean
      roleNameARemark?: string
      roleNameBRemark?: string
    },
  ]
  /** `hello` 0: the two roles are friends now. */
  CHANGE_C2C_FRIEND_STATUS: [sid: string, hello: number]
  followStatusChanged: [{ userRoleId: string; action: 'follow' | 'unfollow'; by: string }]

  // Messages and conversations

  /** Messages were stored: these, or unknown ones. Open chats read them from the store. */
  TIM_MESSAGE_RECEIVED: [messages?: Message[], how?: 'changed']
  TIM_CONVERSATION_LIST_UPDATED: [{ c2cSids?: string[]; groupIds?: string[]; needGroupAPI?: boolean }?]
  /** Another window has the local database now. */
  DATABASE_TAKEN: []
  /** The local database was damaged and begins anew: its messages and friends are to be fetched again. */
  DATABASE_REPLACED: []
  MessageRevoked: [{ id: string; isAdminRecall: 0 | 1; revokeReason: string }]
  /** A chat page was left. A page that marks its messages read by itself tells whether that succeeded. */
  chatDetailLeave: [{ sid: string; isGroup: boolean; readStatePromise?: Promise<boolean> }]
  /** The user has deleted all messages of a chat. */
  CHAT_CLEARED: [id: string]
  /** Read marks were written. */
  chatUnreadDBUpdated: []
  /** A picture of chosen messages was saved to the album; its path on the device. */
  CHAT_MSG_POSTER_SAVE_SUCCESS: [{ imagePath: string }]
  RECEIVED_IMMERSIVE_MODE_NOTIFICATION: [CloudCustomData]
  'immersion-heartbeat-terminated': []

  /** A bond of the user's was tied or released, or has gained a star: whoever shows bonds reads them anew. */
  BONDS_CHANGED: []
  /** One of the user's roles has got or lost a master or a disciple: whoever shows them reads them anew. */
  APPRENTICESHIPS_CHANGED: []
  /** Somebody has given something to a role or a bond of the user's: whoever shows gifts reads them anew. */
  GIFTS_RECEIVED: []

  // Cards whose message was changed, by the id of what they offer

  RELATIONSHIP_APPLY_STATUS_CHANGED: [bondApplyId: string, ApplicationFlags & Pick<BondApplyExtra, 'isWaitingOthers'>]
  RELATIONSHIP_CANCEL_STATUS_CHANGED: [bondApplyId: string, ApplicationFlags]
  APPRENTICE_APPLY_STATUS_CHANGED: [apprenticeApplyId: string, ApplicationFlags]
  COLLECTION_INVITE_STATUS_CHANGED: [applyId: string, Partial<Omit<CollectionInviteExtra, 'cardItem'>>]
  APPEARANCE_GIFT_CLAIM: [giveItemLogId: string]
  /** `isExpired`: its time has run out with shares left. */
  RED_PACKET_CLAIM: [redPacketId: string, isExpired?: boolean]
  /** The card of an invitation to write a collection together was tapped; the chat page brings the answer. */
  SHOW_COLLECTION_INVITE_CONFIRM: [{ title?: string; confirm(): void; cancel(): void; dismiss(): void }]

  // Groups

  /** A group's profile, settings, members or their rights have changed, on whichever device. */
  Groupupdate: [{ groupId: string }]
  /** A notice was published in a group. */
  c2cGrouprequest: []
  muteAllMembers: [{ id: string; val: 0 | 1 }]
  muteOneRoleInGroup: []
  /** One of the user's own roles was muted in a group, or may speak again. */
  UserRoleMute: []
  GroupNotifications: []
  groupRoleQuit: [{ groupId: string; quitUserRoleId: string }]
  DONE_GROUP_TRANSFER_OWNER: [{ groupId: string; newOwnerRoleId: string }]
  /** Picked: the owner of a new group, the role that joins one, who may open a red packet. */
  userchoosegroupleaderback: [{ role: UserRole }]
  userchoosegroupIn: [{ role: UserRole }]
  selectedExclusiveMember: [ExclusiveReceiver]

  // Planets and posts

  /** 1: the planet tab shows the feed of its planet; -1: it stays where it is. */
  STAR_HOME_SWITCH_TAB: [feed: 1 | -1]
  DONE_CHOOSE_STAR: [Planet]
  DONE_PUBLISH_POST_DONE: [{ type: number; id: string; post: Post; firstEdit: boolean }]
  TOPIC_POST_LIST_REFRESH: []
  CP_POST_LIST_REFRESH: []
  /** The post has its new counts. `usePostListSync` and `usePostSync` take them over wherever it shows. */
  DONE_POST_DETAIL_COMMENT: [Post]
  DONE_POST_DETAIL_THUMB: [Post, by: string]
  DONE_POST_DETAIL_SENDGIFT: [Post]
  DONE_POST_DETAIL_TOPCOMMENT_THUMB: [Post, PostReply, by: string]
  SCRIPT_LIKED: [Story]
  /** The comment that its author has pinned below the post; empty when none is. */
  DONE_PIN_COMMENT: [{ postId: string; replyId: string }]
  DONE_ROLE_POST_UPDATE: [{ roleUserId: string; postId: string; action: PostAction }]
  DONE_DELETE_MY_POST: [Post]
  /** A post was edited, or read anew from the back end: this is its newest text. */
  POST_CHANGED: [Post]
  /** The current role can't see a post any more: its author has deleted it, or made it private. */
  POST_GONE: [postId: string]
  /** A post was moved to another area of its planet. */
  DONE_MOVE_POST: [Post]

  // Collections of posts

  /** For the page that the new collection was made from. */
  COLLECTION_CREATE_DONE_FROM_PUBLISH: [{ collection: PostCollection }]
  COLLECTION_CREATE_DONE_FROM_MY_HOME: [{ collection: PostCollection }]
  userupdatacollection: [
    {
      id: string
      postListId: string
      title: string
      desc: string
      topics: string[]
      coverImg: string
      coverImage: string
      imageAuditStatus?: number
    },
  ]
  collectionInviteSelectDone: [{ inviteList: FriendRelation[] }]
  COLLECTION_SORT_DONE: []
  COLLECTION_POST_SORT_DONE: [{ postListId: string }]
  /** Posts were chosen for a collection that is being made. */
  userddcollection: [{ idarr: string[]; pusharr: Pick<Post, 'id'>[] }]
  /** `originPostListId`: the post was in that collection before. */
  COLLECTION_POST_LIST_REFRESH: [{ postListId: string; originPostListId?: string }]

  // The word-guessing game, whose own messages are not stored

  RECEIVE_GAME_INVITE: [GameInvite]
  TIM_GAME_MESSAGE_NSWC: [GameMessage & { customMsgType: unknown; customMsgBusinessType: unknown }]
  TIM_GAME_GROUP_MESSAGE: [{ data: GameMessage[] }]
  /** `messageId`: of the invitation's message; `dbId`: of its row on the device. */
  GAME_NSWC_STATUS_CHANGED: [{ messageId: string; gameStatus: number; dbId?: string }]

  // Tasks and gifts

  DONE_GUIDE_TASK: []
  QUIT_TBTASK_LIST: []
  /** Gifts, things or walls were bought, maybe long after the tap. */
  GIFT_LIST_UPDATED: []
}
