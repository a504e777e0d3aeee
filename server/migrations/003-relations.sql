create table follows (
  fromUserRoleId text not null references userRoles (id) on delete cascade,
  toUserRoleId text not null references userRoles (id) on delete cascade,
  createdAt integer not null,
  primary key (fromUserRoleId, toUserRoleId)
);
create index followersOfRole on follows (toUserRoleId, createdAt);

-- Whom a role refuses ('shield') and whose posts it does not want to see ('notView').
create table blocks (
  userRoleId text not null references userRoles (id) on delete cascade,
  targetUserRoleId text not null references userRoles (id) on delete cascade,
  kind text not null,
  createdAt integer not null,
  primary key (userRoleId, kind, targetUserRoleId)
);

-- One row a pair: A asked, B accepted.
create table friendships (
  id text primary key,
  userRoleIdA text not null references userRoles (id) on delete cascade,
  userRoleIdB text not null references userRoles (id) on delete cascade,
  createdAt integer not null,
  unique (userRoleIdA, userRoleIdB)
);
create index friendshipsOfB on friendships (userRoleIdB);
