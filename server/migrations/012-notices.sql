-- What the operators announce to everybody.
create table activities (
  id text primary key,
  title text not null,
  content text not null,
  imgUrl text not null default '',
  -- How `linkUrl` is read.
  openType integer not null default 0,
  linkUrl text not null default '',
  startTime integer not null
);

create table officialAccounts (
  id text primary key,
  name text not null,
  avatar text not null,
  position integer not null
);

-- `msgType` 1: rich text, 2: a card.
create table officialMessages (
  id text primary key,
  accountId text not null references officialAccounts (id) on delete cascade,
  msgType integer not null,
  title text not null,
  content text not null,
  cardImage text not null default '',
  openType integer not null default 0,
  jumpContent text not null default '',
  publishedAt integer not null
);
create index officialMessagesOfAccount on officialMessages (accountId, publishedAt);

create table officialPins (
  userId text not null references accounts (id) on delete cascade,
  accountId text not null references officialAccounts (id) on delete cascade,
  primary key (userId, accountId)
);

-- When an account last looked at a kind of notice ("activities", "groups") or at an official account.
create table noticeReadings (
  userId text not null references accounts (id) on delete cascade,
  source text not null,
  readAt integer not null,
  primary key (userId, source)
);
