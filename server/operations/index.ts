import { account } from './account'
import { avatars } from './avatars'
import { catalogue } from './catalogue'
import { conversations } from './conversations'
import { declarations } from './declarations'
import { follows } from './follows'
import { friends } from './friends'
import { gifts } from './gifts'
import { groupMembers } from './group-members'
import { groupRequests } from './group-requests'
import { groupSettings } from './group-settings'
import { groupSync } from './group-sync'
import { groups } from './groups'
import { login } from './login'
import { messages } from './messages'
import { moderation } from './moderation'
import { newbie } from './newbie'
import { notices } from './notices'
import { planets } from './planets'
import { posts } from './posts'
import { profile } from './profile'
import { rankings } from './rankings'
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
  follows,
  friends,
  gifts,
  groupMembers,
  groupRequests,
  groupSettings,
  groupSync,
  groups,
  login,
  messages,
  moderation,
  newbie,
  notices,
  planets,
  posts,
  profile,
  rankings,
  reports,
  roleApplications,
  shield,
  system,
  tasks,
  userRoles,
].flat()
