-- Groups of roles. Their messages, and the accounts that get them, are the messaging service's.
create table roleGroups (
  id text primary key,
  groupName text not null,
  groupHead text not null,
  groupDesc text not null default '',
  upperLimit integer not null,
  muteAllMember integer not null default 0,
  openStageSwitch integer not null default 0,
  showLevel integer not null default 1,
  showRank integer not null default 1,
  -- The lowest level of a role that may speak; the owner always may.
  talkLevel integer not null default 0,
  -- The app's assistant is in it: its messages are cleaned from the devices every day.
  hasAssistant integer not null default 0,
  createdBy text not null references accounts (id),
  createdAt integer not null,
  dissolvedAt integer
);

create table groupMembers (
  groupId text not null references roleGroups (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  -- 0 member, 1 admin, 100 owner
  permissionType integer not null default 0,
  -- Of the account's roles in the group, the one that acts.
  isSelect integer not null default 0,
  mutedUntil integer,
  joinedAt integer not null,
  primary key (groupId, userRoleId)
);
create index groupsOfRole on groupMembers (userRoleId);

create table groupNotices (
  id text primary key,
  groupId text not null references roleGroups (id) on delete cascade,
  userRoleId text not null references userRoles (id),
  content text not null,
  isPopUpNotice integer not null default 0,
  createdAt integer not null
);
create index noticesOfGroup on groupNotices (groupId, createdAt);

-- What happened in a group: role A acted, role B was acted upon. Of a request to join, B decided it.
create table groupEvents (
  id text primary key,
  groupId text not null references roleGroups (id) on delete cascade,
  notifiType integer not null,
  notifiStatus integer not null,
  userRoleIdA text not null references userRoles (id) on delete cascade,
  userRoleIdB text references userRoles (id) on delete cascade,
  addWording text not null default '',
  rejectReason text not null default '',
  createdAt integer not null,
  handledAt integer
);
create index eventsOfGroup on groupEvents (groupId, createdAt);
