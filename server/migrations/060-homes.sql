-- What a role loves (1) and can't stand (2), in the order in which it was told.
create table topicPreferences (
  userRoleId text not null references userRoles (id) on delete cascade,
  type integer not null,
  topic text not null,
  createdAt integer not null,
  primary key (userRoleId, type, topic)
);

-- What the most generous giver has written on a role's board.
create table guardianMessages (
  giverId text not null references userRoles (id) on delete cascade,
  receiverId text not null references userRoles (id) on delete cascade,
  message text not null,
  primary key (giverId, receiverId)
);

create table bonds (
  id text primary key,
  -- The card that has sealed it.
  itemId text not null references items (id),
  userRoleId text not null references userRoles (id) on delete cascade,
  receiverId text not null references userRoles (id) on delete cascade,
  bondValue integer not null,
  stars integer not null,
  createdAt integer not null
);
create index bondsOfRole on bonds (userRoleId);
create index bondsOfReceiver on bonds (receiverId);

-- Who has become whose apprentice. Nobody has two masters.
create table apprenticeships (
  discipleId text primary key references userRoles (id) on delete cascade,
  masterId text not null references userRoles (id) on delete cascade,
  createdAt integer not null
);
create index apprenticesOfMaster on apprenticeships (masterId, createdAt);

create table badges (
  id text primary key,
  name text not null,
  icon text not null
);

-- Where on its wall a role shows a badge; without a place it only has it.
create table ownedBadges (
  userRoleId text not null references userRoles (id) on delete cascade,
  badgeId text not null references badges (id),
  siteIndex integer,
  primary key (userRoleId, badgeId)
);
