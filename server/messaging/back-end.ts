import type { CloudCustomData } from '@/messages/kind'
import type { ConversationType, OfflinePushInfo } from '@/messaging/client/types'

export interface GroupMember {
  userID: string
  /** That of the account's highest role in the group. */
  role: 'Owner' | 'Admin' | 'Member'
  /** Seconds: when the account's first role joined. */
  joinTime: number
  /** Seconds; in the past, or 0, when the account may speak. */
  muteUntil: number
}

/** A message that is about to go out. */
export interface Sending {
  ID: string
  userID: string
  /** In whose name it is said, and to whom; to nobody in groups. */
  role: string
  receiver: string
  /** The receiver's account, or the group. */
  to: string
  inGroup: boolean
}

/** What the messaging service asks the back end, which knows accounts, roles and who is in a group. */
export interface BackEnd {
  accountExists(userID: string): boolean
  /** A signature counts as long as its sign-in: until the account signs out there, or in elsewhere. Visitors have none. */
  stateOfSignIn(userID: string, signIn: string): 'valid' | 'replaced' | 'over'
  roleBelongsTo(roleID: string, userID: string): boolean
  /** Its player has put it away, and may take it on again. */
  isDeleted(roleID: string): boolean
  /** The fields of custom data that tell of a role; all are empty when there is no such role. */
  roleFields(side: 'from' | 'to', roleID: string): CloudCustomData
  /** One of the two roles has blocked the other. */
  isBlocked(roleID: string, otherRoleID: string): boolean
  /** In teen mode a role reaches its friends alone. */
  mayReach(roleID: string, otherRoleID: string): boolean
  /** The same for all who are in a group. */
  mayReachGroup(roleID: string, groupID: string): boolean
  /** The role may not speak: nowhere, or not in this group. */
  isMuted(roleID: string, groupID?: string): boolean
  /** The role may call everybody in the group now. */
  mayCallAll(roleID: string, groupID: string): boolean
  /** One entry an account, whatever the number of its roles; none when the group is gone. */
  groupMembers(groupID: string): GroupMember[]
  groupsOf(userID: string): string[]
  /** What the back end itself tells of a card, by the ids that were sent; nothing when the sender has made it up. */
  cardOf(kind: number, sent: object, sending: Sending): object | undefined
  /** What has become of a card of that kind by now. */
  stateOf(kind: number, card: object): object
  /** The file lies in one of the operators' stores. Any other would tell a stranger who looks at it, and when. */
  isOwnFile(address: string): boolean
  /** The service's own moderation of texts. */
  refusesText(text: string): boolean
  /** A client's message has gone out. */
  messageSent(customData: CloudCustomData, conversationType: ConversationType): void
  /** Wakes the phone of an account that is not connected. */
  pushOffline(userID: string, push: OfflinePushInfo): void
}
