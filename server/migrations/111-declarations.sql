-- What roles say on the square. Kinds: "friends" looks for partners, "group" for members of a group, "disciple" for a
-- master, "master" for disciples.
create table declarations (
  id text primary key,
  kind text not null,
  userRoleId text not null references userRoles (id) on delete cascade,
  groupId text references roleGroups (id) on delete cascade,
  content text not null,
  publishedAt integer not null,
  -- Since when it has been taken down, or replaced by a newer one.
  endedAt integer
);
create index standingDeclarations on declarations (kind, publishedAt) where endedAt is null;
create index declarationsOfRole on declarations (userRoleId, kind, publishedAt);
create unique index onlyDeclarationOfRole on declarations (userRoleId, kind) where endedAt is null and groupId is null;
create unique index onlyDeclarationOfGroup on declarations (groupId) where endedAt is null and groupId is not null;

-- When a role has last opened a list of the square, and the time before: what came in between is marked as new.
create table squareReadings (
  userRoleId text not null references userRoles (id) on delete cascade,
  kind text not null,
  readAt integer not null,
  formerlyReadAt integer not null,
  primary key (userRoleId, kind)
);
