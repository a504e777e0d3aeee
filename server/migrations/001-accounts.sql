-- Times are milliseconds since the epoch.
create table accounts (
  id text primary key,
  isVisit integer not null default 0,
  currentRoleId text,
  planetId text,
  usableQib integer not null default 0,
  usableStar integer not null default 0,
  adolescentStatus integer not null default 0,
  adolescentPassword text,
  newbieRewardAt integer,
  createdAt integer not null
);

-- The ways into an account: kind is phone, weixin, qq, apple or visitor.
create table identities (
  kind text not null,
  identity text not null,
  userId text not null references accounts (id) on delete cascade,
  nickName text not null default '',
  primary key (kind, identity)
);
create index identitiesOfAccount on identities (userId);

create table sessions (
  tokenDigest text primary key,
  userId text not null references accounts (id) on delete cascade,
  createdAt integer not null
);

create table smsCodes (
  msgId text primary key,
  phone text not null,
  codeType text not null,
  code text not null,
  sentAt integer not null,
  tries integer not null default 0
);
