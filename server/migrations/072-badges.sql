-- What the badges are is told by `badges/chains.ts`: here stands who has won which.
drop table ownedBadges;
drop table badges;

create table ownedBadges (
  userRoleId text not null references userRoles (id) on delete cascade,
  badgeId text not null,
  wonAt integer not null,
  -- Its player has been congratulated; has been told in which category it is.
  isAnnounced integer not null default 0,
  isSeen integer not null default 0,
  primary key (userRoleId, badgeId)
);

-- The styles that a role has beside the one that everybody has.
create table ownedWalls (
  userRoleId text not null references userRoles (id) on delete cascade,
  wallType integer not null,
  primary key (userRoleId, wallType)
);

-- The wall on a role's home: its style, and the ids of the badges by place as JSON, null where none hangs.
create table badgeWalls (
  userRoleId text primary key references userRoles (id) on delete cascade,
  wallType integer not null,
  places text not null default '[]'
);

-- `achievements/catalogue.ts` tells what they are, and `deeds` how far a role has come.
create table achievements (
  userRoleId text not null references userRoles (id) on delete cascade,
  achievementId text not null,
  reachedAt integer not null,
  claimedAt integer,
  primary key (userRoleId, achievementId)
);
