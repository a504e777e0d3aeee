-- Roles that were proposed to a role. Accepting needs no more than the own role: the last proposal is meant.
create table matchOffers (
  userRoleId text not null references userRoles (id) on delete cascade,
  offeredRoleId text not null references userRoles (id) on delete cascade,
  offeredAt integer not null,
  acceptedAt integer
);
create index matchOffersOfRole on matchOffers (userRoleId, offeredAt);

-- The question of two matched roles: asked and answered by the first, then answered by the other.
create table matchRecords (
  id text primary key,
  userRoleIdFrom text not null references userRoles (id) on delete cascade,
  userRoleIdTo text not null references userRoles (id) on delete cascade,
  questionId text not null,
  optionFrom text not null,
  optionTo text,
  createdAt integer not null
);

create table plotUses (
  userId text not null references accounts (id) on delete cascade,
  plotId text not null,
  usedAt integer not null,
  primary key (userId, plotId)
);
