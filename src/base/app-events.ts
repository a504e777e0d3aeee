import type { AppVersion } from '@/api/records/account'
import type { FriendApplication } from '@/api/records/friend'
import type { MarqueeInfo } from '@/api/records/gift'
import type { Media } from '@/components/media-preview/media-preview.vue'
import type { CloudCustomData } from '@/messages/kind'
import type { NewMessageRow } from '@/messages/rows'
import type { Message } from '@/messaging/client/types'

type CardItem = Record<string, any>
type GameMessage = Message & { meta: CloudCustomData }

/** What the card of an application has become. */
interface ApplicationState {
  isAccepted?: boolean
  isRefused?: boolean
  isEnded?: boolean
}

/** An application of another role, with the message that brought it. */
export interface ReceivedBondApply {
  cardItem: CardItem
  positionType: string | number
  members: Record<string, any>[]
  declaration: string
  bondApplyId: string
  chat: NewMessageRow
}
export type ReceivedApprenticeApply = Pick<ReceivedBondApply, 'cardItem' | 'declaration' | 'chat'> & {
  apprenticeApplyId: string
}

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

/**
 * Arguments of every app-wide event, by its name. Who adds an event adds its line here.
 * Names without a line of their own still work; their arguments are untyped.
 */
export interface AppEvents {
  NO_LOGIN: []
  NO_SUPPORT_VISIT: []
  NO_NETWORK_TIP: []
  /** The start-up has completed. */
  APP_LOADED: []
  STARTUP_NO_NETWORK: []
  STARTUP_NO_NETWORK_DONE: []
  DONE_VISITOR_LOGIN: [{ fromUrl: string; routeType: string }]
  DONE_NON_VISITOR_LOGIN: [{ fromUrl: string; routeType: string }]
  DONE_ACCEPT_ADD_FRIEND: [{ onSyncComplete?: (succeeded: boolean) => void }?]
  DONE_BLACK_LIST_CHANGED: []
  /** A role is about to be taken on. */
  DONE_ROLE_SELECT: []
  /** The planet tab shows this feed; -1: the one that it has. */
  STAR_HOME_SWITCH_TAB: [feed: number]
  /** A picture was picked in the library of a role, for whoever offers its avatars. */
  userchooseavatarback: [{ role: { id?: string; headIcon?: string; headIconid?: string } }]
  FRIEND_DELETE: [{ meId: string; peerId: string }]
  /** The custom data of the notice, with both role ids. */
  FRIEND_LEVEL_UP: [CloudCustomData]
  ROLE_LEVEL_UP: [RoleLevelUpInfo]
  TIM_NOTIFY_FRIEND_LIST_UPDATED: [{ dataList: FriendApplication[]; totalNum: number }]

  /** Messages were stored: these, or unknown ones. Open chats read them from the store. */
  TIM_MESSAGE_RECEIVED: [Message[]?]
  TIM_CONVERSATION_LIST_UPDATED: [{ c2cSids?: string[]; groupIds?: string[]; needGroupAPI?: boolean }?]
  /** A chat page was left. A page that marks its messages read by itself tells whether that succeeded. */
  chatDetailLeave: [{ sid: string; isGroup: boolean; readStatePromise?: Promise<boolean> }]
  /** Read marks were written. */
  chatUnreadDBUpdated: []
  FRIEND_REMARK_UPDATED: [
    {
      friendRelationId: string
      roleNameBRemark?: string
      roleNameARemark?: string
      meUserRoleId?: string
      peerUserRoleId?: string
      isMeA?: boolean
    },
  ]
  /** `hello` 0: the two roles are friends now. */
  CHANGE_C2C_FRIEND_STATUS: [sid: string, hello: number]
  MessageRevoked: [{ id: string; isAdminRecall: 0 | 1; revokeReason: string }]
  RECEIVED_IMMERSIVE_MODE_NOTIFICATION: [CloudCustomData]

  /** Cards whose message was changed, by the id of what they offer. */
  APPEARANCE_GIFT_CLAIM: [giveItemLogId: string]
  RED_PACKET_CLAIM: [redPacketId: string]
  RELATIONSHIP_APPLY_STATUS_CHANGED: [bondApplyId: string, ApplicationState]
  RELATIONSHIP_CANCEL_STATUS_CHANGED: [bondApplyId: string, ApplicationState]
  APPRENTICE_APPLY_STATUS_CHANGED: [apprenticeApplyId: string, ApplicationState]
  GAME_NSWC_STATUS_CHANGED: [{ messageId: string; gameGroupId?: string; gameStatus: number; dbId?: string }]

  /** The card of an invitation to write a collection together was tapped; the chat page brings the answer. */
  SHOW_COLLECTION_INVITE_CONFIRM: [{ title?: string; confirm(): void; cancel(): void; dismiss(): void }]
  /** A picture of chosen messages was saved to the album; its path on the device. */
  CHAT_MSG_POSTER_SAVE_SUCCESS: [{ imagePath: string }]

  /** What the page in front shows above itself. The flag: opened from the card in a chat. */
  RECEIVE_RELATIONSHIP_APPLY: [ReceivedBondApply, fromCard?: boolean]
  RECEIVE_APPRENTICE_APPLY: [ReceivedApprenticeApply, fromCard?: boolean]
  RECEIVE_ACHIEVEMENT_FINISH: [AchievementReachInfo]
  SHOW_MEDIA_PREVIEW: [{ mediaList: Media[]; initialIndex?: number }]
  SHOW_IOS_PERMISSION_MODAL: [{ title: string; content: string; showCancel?: boolean }]
  FORCE_UPDATE_MODAL_SHOW: [AppVersion]
  SHOW_GLOBAL_MARQUEE: [MarqueeInfo, giftType?: unknown, giftLogId?: unknown]

  /** The game's own messages, which are not stored. */
  TIM_GAME_MESSAGE_NSWC: [GameMessage & { customMsgType: unknown; customMsgBusinessType: unknown }]
  TIM_GAME_GROUP_MESSAGE: [{ data: GameMessage[] }]

  Groupupdate: []
  /** A notice was published in a group. */
  c2cGrouprequest: []
  muteAllMembers: [{ id: string; val: 0 | 1 }]
  muteOneRoleInGroup: []
  /** One of the user's own roles. */
  UserRoleMute: []
  GroupNotifications: []
  [name: string]: any[]
}
