import { account } from './account'
import { avatars } from './avatars'
import { catalogue } from './catalogue'
import { conversations } from './conversations'
import { declarations } from './declarations'
import { emoji } from './emoji'
import { follows } from './follows'
import { friendRequests } from './friend-requests'
import { friends } from './friends'
import { friendshipLevels } from './friendship-levels'
import { gifts } from './gifts'
import { groupMembers } from './group-members'
import { groupRequests } from './group-requests'
import { groupSettings } from './group-settings'
import { groupSync } from './group-sync'
import { groups } from './groups'
import { login } from './login'
import { matching } from './matching'
import { messages } from './messages'
import { moderation } from './moderation'
import { newbie } from './newbie'
import { notices } from './notices'
import { officialAccounts } from './official-accounts'
import { payments } from './payments'
import { planets } from './planets'
import { posts } from './posts'
import { profile } from './profile'
import { rankings } from './rankings'
import { redPackets } from './red-packets'
import { reports } from './reports'
import { roleApplications } from './role-applications'
import { shield } from './shield'
import { system } from './system'
import { tasks } from './tasks'
import { userRoles } from './user-roles'

/** Every operation that the local back end answers. */
export const routes = [
  account,
  avatars,
  catalogue,
  conversations,
  declarations,
  emoji,
  follows,
  friendRequests,
  friends,
  friendshipLevels,
  gifts,
  groupMembers,
  groupRequests,
  groupSettings,
  groupSync,
  groups,
  login,
  matching,
  messages,
  moderation,
  newbie,
  notices,
  officialAccounts,
  payments,
  planets,
  posts,
  profile,
  rankings,
  redPackets,
  reports,
  roleApplications,
  shield,
  system,
  tasks,
  userRoles,
].flat()
