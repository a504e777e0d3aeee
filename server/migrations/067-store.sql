-- What it cost before, where it has become cheaper.
alter table items add column formerValue integer;
-- Since when the store sells it: it is new to who hasn't looked at its shelf since.
alter table items add column soldSince integer not null default 0;
create table shelfVisits (
  userId text not null references accounts (id) on delete cascade,
  type integer not null,
  visitedAt integer not null,
  primary key (userId, type)
);
-- The last day for which an account has had its free 云栖币, as in "2026-05-01".
create table dailyCoins (
  userId text primary key references accounts (id) on delete cascade,
  claimedFor text not null
);
