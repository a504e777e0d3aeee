import { CustomMessageType } from '@/base/enums'
import { readExtra } from '@/base/read-extra'
import type { CloudCustomData } from '@/messages/kind'
import { messageKind } from '@/messages/kinds'
import { accountOfSignIn, isReplaced, ownsRole } from '../accounts/accounts'
import { hourOfDay } from '../date-text'
import { countLine } from '../friends/friendship-levels'
import { isGame, maySpeakInGame, playersOf } from '../games/games'
import { mayCallAll } from '../groups/calls'
import { accountsInGroup, isMutedInGroup } from '../groups/members'
import { groupsOf } from '../groups/groups'
import type { BackEnd } from '../messaging/back-end'
import { tellersOf } from '../messaging/kinds'
import { isPicture } from '../media/pictures'
import { moderate } from '../moderation/moderation'
import { isHidden, maySpeak } from '../moderation/mutes'
import { userRoleRow } from '../roles/user-roles'
import type { Merit } from '../tasks/merits'
import { areOneUsers } from '../tasks/progress'
import type { World } from '../world'
import { roleFields } from './between-roles'
import { cardOf, stateOf } from './cards'
import type { RoleNotice } from './notices-between-roles'
import { shieldStatus } from '../friends/shields'
import { mayReach, mayReachGroup } from '../friends/teens'

/** Until then it is still night. */
const MORNING = 5

/** Words, a picture or a voice: neither a card, nor a line that tells what somebody did, nor what nobody sees. */
const isSaid = ({ imMsgZovType, extra }: CloudCustomData) =>
  !readExtra(extra).kuolieMatchCardMessage &&
  !tellersOf(Number(imMsgZovType)).isCard &&
  messageKind(Number(imMsgZovType)).line === null

/** What the messaging service may ask about accounts, roles and groups. */
export const messagingBackEnd = (
  { database, settings }: Pick<World, 'database' | 'settings'>,
  notify: (notice: RoleNotice) => void,
  count: (userRoleId: string, merit: Merit, subject?: string) => void,
): BackEnd => ({
  accountExists: userID => Boolean(database.one('select 1 from accounts where id = ?', userID)),
  stateOfSignIn(userID, signIn) {
    const account = accountOfSignIn(database, signIn)
    if (account) return account.id === userID && !account.isVisit ? 'valid' : 'over'
    return isReplaced(database, signIn) ? 'replaced' : 'over'
  },
  roleBelongsTo: (roleID, userID) => ownsRole(database, userID, roleID),
  isDeleted: roleID => isHidden(database, roleID),
  roleFields: (side, roleID) => roleFields(side, userRoleRow(database, roleID)),
  isBlocked: (roleID, otherRoleID) => Boolean(shieldStatus(database, roleID, otherRoleID)),
  mayReach: (roleID, otherRoleID) => mayReach(database, roleID, otherRoleID),
  mayReachGroup: (roleID, groupID) => mayReachGroup(database, roleID, groupID),
  isMuted(roleID, groupID) {
    if (!groupID) return !maySpeak(database, roleID)
    return isGame(groupID) ? !maySpeakInGame(database, groupID, roleID) : isMutedInGroup(database, groupID, roleID)
  },
  mayCallAll: (roleID, groupID) => mayCallAll(database, groupID, roleID),
  groupMembers: groupID => (isGame(groupID) ? playersOf(database, groupID) : accountsInGroup(database, groupID)),
  groupsOf: userID => groupsOf(database, userID).map(({ id }) => id),
  cardOf: (kind, sent, sending) => cardOf(database, kind, sent, sending),
  stateOf: (kind, card) => stateOf(database, kind, card),
  isOwnFile: address => isPicture(settings, address),
  refusesText: text => !moderate(text).isPass,
  messageSent(message, conversationType) {
    if (!isSaid(message)) return
    const { fromUserRoleId = '', toUserRoleId = '' } = message
    if (conversationType === 'GROUP') return count(String(fromUserRoleId), 'groupTalk')
    const pair = { from: String(fromUserRoleId), to: String(toUserRoleId) }
    const wins = !areOneUsers(database, pair.from, pair.to)
    if (wins) count(pair.from, 'talk')
    if (wins && hourOfDay() < MORNING) count(pair.from, 'nightTalk', '')
    if (!countLine(database, pair.from, pair.to)) return
    if (wins) for (const role of Object.values(pair)) count(role, 'closer')
    notify({ ...pair, kind: CustomMessageType.FRIEND_LEVEL_UP })
  },
  pushOffline: () => {},
})
