create table gifts (
  id text primary key,
  giftName text not null,
  icon text not null,
  descr text not null,
  -- 1: payable in 星钻 only; 2: 云栖币 first, 星钻 for the rest.
  currencyType integer not null,
  currencyValue integer not null,
  friendship integer not null,
  animationName text not null default '',
  -- Look of the announcement to everybody; empty: none.
  marqueeStyleType integer,
  position integer not null
);

-- What an account has in its bag: gifts and wearable items.
create table bag (
  userId text not null references accounts (id) on delete cascade,
  itemId text not null,
  count integer not null,
  receivedAt integer not null,
  primary key (userId, itemId)
);

create table giftLogs (
  id text primary key,
  userRoleIdFrom text not null references userRoles (id),
  userRoleIdTo text not null references userRoles (id),
  giftId text not null references gifts (id),
  giftCount integer not null,
  giveType integer not null,
  postId text not null default '',
  -- Its worth, which counts for the receiver's popularity.
  worth integer not null,
  createdAt integer not null
);
create index giftLogsOfReceiver on giftLogs (userRoleIdTo, createdAt);
