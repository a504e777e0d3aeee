// Values that the back end and the messaging service send and expect: the numbers are part of the wire formats.

export const ResultCode = {
  SUCCESS: 200,
  FAIL: 1001,
  ERROR: 1002,
  NO_LOGIN: 1003,
  NO_AUTHC: 1004,
  ERR_AUTH: 1005,
  NO_SUPPORT_VISIT: 1006,
  AUTH_EXPIRED: 1007,
  /** The role that was asked for is hidden or deleted. */
  HIDDEN_ROLE: 1009,
  /** Like FAIL: the message is for the user. */
  REFUSED: 1011,
  /** The application has already been settled. */
  ALREADY_SETTLED: 1013,
  /** Somebody else ended the editing period. */
  EDIT_ENDED: 1014,
  /** It costs something else than the user has agreed to: `data` is the price of now. */
  PRICE_CHANGED: 1409,
  OTHER: 9999,
} as const

/** `imMsgZovType` of a chat message or notice. */
export const CustomMessageType = {
  C2C_MESSAGE: 1,
  C2CGROUP_MESSAGE: 2,
  FRIEND_REQUEST: 3,
  NOTICE_GROUP: 4,
  NOTICE_SYSTEM: 5,
  FRIEND_DELETE: 6,
  C2C_NOTICE: 7,
  GIFT_MESSAGE: 8,
  CONVERSATION_UPDATE: 9,
  GROUP_NOTIFICATION: 10,
  GAIN_BADGE: 11,
  MATCH_QUESTION: 12,
  ROLE_LEVEL_UP: 13,
  FRIEND_LEVEL_UP: 14,
  GLOBAL_MARQUEE: 15,
  RED_PACKET_RECEIVED: 16,
  RELATIONSHIP_CARD_STATE_CHANGE: 17,
  APPRENTICE_CARD_STATE_CHANGE: 18,
  APP_RATE: 19,
  CUSTOM_EXPRESSION: 20,
  POST_MESSAGE: 21,
  APPEARANCE_GIFT_MESSAGE: 22,
  RECOMMEND_CONTACT_CARD: 23,
  RED_PACKET: 24,
  RELATIONSHIP_CARD_APPLY: 25,
  RELATIONSHIP_CARD_CANCEL: 26,
  RELATIONSHIP_CARD_RESTORE: 27,
  APPRENTICE_CARD_APPLY: 28,
  RELATIONSHIP_CARD_UPGRADE: 29,
  IMMERSION_PLOT_CONTENT: 30,
  COLLECTION_INVITE_EDITOR: 31,
  HOUSE_INVITE_VISIT: 32,
  ACHIEVEMENT_REACH: 51,
  BADGE_REACH: 52,
  SYSTEM_SAFE_REMIND: 53,
  IMMERSION_MODE_NOTIFICATION: 54,
  EXCLUSIVE_RED_PACKET_RECEIVE: 55,
  RED_PACKET_CUSTOM: 56,
  GIFT_RECEIVED: 57,
  GAME_NSWC_MESSAGE: 100,
} as const
export type CustomMessageType = (typeof CustomMessageType)[keyof typeof CustomMessageType]

/** A published group notice; exists only in the local store. */
export const LOCAL_GROUP_NOTICE = 122

/** Types of messages and conversations at the messaging service. Rows and the back end use them too. */
export const messageTypes = {
  MSG_TEXT: 'TIMTextElem',
  MSG_IMAGE: 'TIMImageElem',
  MSG_SOUND: 'TIMSoundElem',
  MSG_VIDEO: 'TIMVideoFileElem',
  MSG_CUSTOM: 'TIMCustomElem',
  MSG_GROUP_TIP: 'TIMGroupTipElem',
  C2C: 'C2C',
  GROUP: 'GROUP',
} as const

export const ItemType = {
  GIFT: 1,
  AVATAR_FRAME: 2,
  CHAT_BUBBLE: 3,
  BADGE: 4,
  ROOM_PROFILE: 6,
  ENTRY_ANIMATION: 7,
  NAMEPLATE: 8,
  RELATIONSHIP_CARD: 10,
  APPRENTICESHIP: 11,
  HOME_WELCOME: 13,
  HOME_THEME: 14,
  HOUSE_FURNITURE: 15,
} as const

/** STAR: payable in 星钻 only. QIB: 云栖币 first, 星钻 for the rest. */
export const CurrencyType = { STAR: 1, QIB: 2 } as const

export const ItemQuality = { COMMON: 1, UNCOMMON: 2, RARE: 3, EPIC: 4, LEGENDARY: 5 } as const
export const ItemQualityLabel: Record<number, string> = { 1: '普通', 2: '高级', 3: '稀有', 4: '史诗', 5: '传说' }

export const GIFT_TYPE = { GIFT_SHOP: 1, GIFT_TASK: 2, GIFT_ACTIVITY: 3, BOND_CARD: 4, APPRENTICE_CARD: 5 } as const

export const GiveType = {
  GIVE_FRIEND: 1,
  GIVE_POST: 2,
  GIVE_COLLEGE_APPLY: 3,
  GIVE_COLLEGE: 4,
  GIVE_GROUP_GIFT: 5,
  BOND_RELATION_GIFT: 6,
  MASTER_GIFT: 7,
} as const

/** The tens digit is the day. */
export const NewbieTaskType = {
  DAY1_EDIT_SIGNATURE: 11,
  DAY1_VIEW_POST: 12,
  DAY1_ADD_FRIEND: 13,
  DAY1_COMPLETE_GUIDE: 14,
  DAY1_EXPAND_MATCH: 15,
  DAY1_PUBLISH_POST: 16,
  DAY2_ACT_ROLE: 21,
  DAY2_LIKE_POST: 22,
  DAY2_SEND_GIFT: 23,
  DAY2_REPLY_POST: 24,
  DAY2_UPGRADE_ROLE: 25,
  DAY2_EDIT_PROFILE: 26,
  DAY3_ACQUIRE_REPLY: 31,
  DAY3_CONTINUOUS_LOGIN: 32,
  DAY3_JOIN_GROUP: 33,
  DAY3_WIN_GOLD_REPLY: 34,
  DAY3_MAKE_FRIEND: 35,
  DAY3_ACQUIRE_LIKE: 36,
} as const

/** Where a greeting between roles that are not friends began. */
export const HelloSource = { OTHER: 0, KUOLIE: 1 } as const

/** `status` of a friend request. */
export const FriendApplyStatus = { PENDING: 1, ACCEPTED: 2, REJECTED: 3, IGNORED: 5 } as const

export const FriendAddSource = { FATE_MATCH: 1, MANUAL_SEARCH: 2, KUOLIE_MATCH: 6, KUOLIE_SQUARE: 7 } as const

export const RedPacketType = { SINGLE: -1, GROUP_LUCKY: 1, TALK: 2, GROUP_EXCLUSIVE: 3 } as const

export const GameStatus = {
  WAIT_ACCEPT: 1,
  NO_RESPONSE: 2,
  REFUSED: 3,
  CANCELED: 4,
  IN_PROGRESS: 5,
  FINISHED: 6,
} as const
export type GameStatus = (typeof GameStatus)[keyof typeof GameStatus]

/** How far a round of a game has come. */
export const GameStage = { BETWEEN: 1, CHOOSING: 2, GUESSING: 3, OVER: 4 } as const

export const GameGroupType = { NORMAL: 1, ONLINE: 2, GAME: 3 } as const

export const GameBusinessType = {
  CANCEL_GAME: 1,
  SEND_WORD_SELECTED: 2,
  SEND_ANSWER: 3,
  PLAY_AGAIN: 4,
  DISSOLVE_GROUP: 5,
  PULL_INTO_GROUP: 6,
  LEAVE_GROUP: 7,
} as const

/** In character, out of character, plot line. */
export const FromRoleType = { SKIN_ON: 1, SKIN_OFF: 2, ADD_PLOT: 3 } as const

export const PAYMENT_CHANNEL = { WECHAT: 1, ALIPAY: 2, APPLEPAY: 3 } as const
export const PaymentStatus = { PENDING: 1, DONE: 2 } as const
export const PaymentLogType = { MY_WALLET: 1, SINGLE_SKU: 2, IMMEDIATE_PAY: 3, PAYMENT_SUCCESS: 4 } as const

export const DeletionStatus = { NORMAL: 0, DELETING_PROCESS: 1, DELETING_DONE: 2 } as const

/** Between the current role and another one. */
export const FollowStatus = { FOLLOW: 0, FOLLOWED: 1, FOLLOW_BACK: 2, MUTUAL: 3 } as const
export type FollowStatus = (typeof FollowStatus)[keyof typeof FollowStatus]

/** The block between two roles, seen from the first. */
export const ShieldStatus = { NONE: 0, BY_ME: 1, BY_PEER: 2, MUTUAL: 3 } as const

/** What a notice tells of a group: `notifiType`. */
export const GroupNotifiType = {
  addgroup: 0,
  delgroupmember: 1,
  dissolvegroup: 2,
  quitgroup: 3,
  mute: 4,
  transferowner: 5,
  setgroupadmin: 6,
  cancelgroupadmin: 7,
  cancelmute: 8,
  muteAllMembers: 9,
  cancelmuteAllMembers: 10,
  updategroupname: 11,
  notice: 12,
  cancelmuteAll: 14,
} as const

/** How far it has come: `notifiStatus`. Only what is done changes a group. */
export const GroupNotifiStatus = { PENDING: 1, DONE: 2, REFUSED: 3, CANCELLED: 4, EXPIRED: 5 } as const

export const GroupPermissionType = { MEMBER: 0, ADMIN: 1, OWNER: 100 } as const

/**
 * What a role chooser is open for. The choosers know the first three; the role's own page also shows roles that the
 * user has hidden, and roles that are only to be looked at.
 */
export const RoleChooserMode = {
  GO_HOME: 0,
  RETURN_SWITCHED: 1,
  PICK_ONLY: 2,
  RESKIN_HIDDEN: 11,
  VIEW_ONLY: -1,
} as const

export const ROLE_CREATE_TYPE = { IP: 1, ORIGINAL: 2, DERIVATIVE: 3 } as const

/** What the user may do with a role of the catalogue: all may play the first and the last kind. */
export const OCType = { OF_A_WORK: 1, MINE: 2, PRIVATE: 3, OPEN: 4 } as const

export const BadgeCategory = { ALL: 0, SOCIAL: 1, INTERACTION: 2, CREATION: 3, EASTER_EGG: 4 } as const

export const BadgeWallLayout = { ROW: 1, HONEYCOMB_B: 2, HONEYCOMB_A: 3 } as const
export const BadgeWallLayoutClass: Record<number, string> = { 1: 'row', 2: 'honeycomb-b', 3: 'honeycomb-a' }

/** How a bond ends: by agreement, or at a price that one side pays. */
export const BondReleaseType = { TOGETHER: 1, FORCED: 2 } as const

/** The later boards of the rankings, by their place in the row of tabs. */
export const RankingTab = { BONDS: 3, MASTERS: 4 } as const

/** Of an act of a staged story. */
export const ActStatus = { WAITING: 0, PLAYING: 1, ENDED: 2 } as const

/** Guides that are shown once to a role. */
export const WeakGuideKey = {
  FIRST_COMMENT: 'FIRST_COMMENT',
  FIRST_ALBUM: 'FIRST_ALBUM',
  FIRST_IMMERSION: 'FIRST_IMMERSION',
  FIRST_IMMERSION_V2: 'FIRST_IMMERSION_V2',
  FRIEND_RELATION_LEVEL_UP: 'FRIEND_RELATION_LEVEL_UP',
  FRIEND_ICON_FIRST_CLICK: 'FRIEND_ICON_FIRST_CLICK',
} as const

/** `msgType` of `chatApi.saveErrorMsg`. */
export const ErrorReportType = {
  GENERAL: 0,
  GROUP: 1,
  MESSAGING_LOGIN: 99,
  SQL: 100,
  GROUP_REFUSED: 101,
  MUTE_ALL_FAILED: 102,
} as const

/** `msgType` of `chatApi.newReadMessage`. */
export const ReadMarkerType = {
  SYSTEM: 1,
  ACTIVITY: 2,
  FRIEND_REQUESTS: 3,
  GROUP_NOTICES: 4,
  GROUP_CHAT: 5,
  C2C_CHAT: 6,
  C2C_GREETING: 7,
} as const

/** What a line of a script is, by its `isMyPerspective`. Lines of any other kind are passed over. */
export const LineKind = {
  /** Said by the mascot over the page. */
  MASCOT_BOX: 0,
  /** Thought by the player over the page. */
  PLAYER_BOX: 1,
  NPC_MESSAGE: 2,
  /** One of the answers to choose from; those in a row belong together. */
  PLAYER_OPTION: 3,
  PLOT_NOTE: 4,
  PLAYER_MESSAGE: 5,
} as const
