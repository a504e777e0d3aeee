-- Of a card that seals a bond: what it calls those who are bound, parted by spaces. So many roles does it bind.
alter table items add column bondTitles text not null default '';

create table bondsOfAll (
  id text primary key,
  -- The card that has sealed it.
  itemId text not null references items (id),
  -- Who has offered it.
  userRoleId text not null references userRoles (id) on delete cascade,
  declaration text not null default '',
  bondValue integer not null,
  stars integer not null,
  -- The stars with which its card shows; nothing: those that it has.
  cardFace integer,
  createdAt integer not null,
  -- From then on it can be brought back for some days.
  releasedAt integer
);

-- Who is bound, the one who has offered it too.
create table bondMembers (
  bondId text not null references bondsOfAll (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  -- The place on the card, from 1.
  position integer not null,
  primary key (bondId, userRoleId)
);
create index bondsOfMember on bondMembers (userRoleId);

insert into bondsOfAll (id, itemId, userRoleId, bondValue, stars, createdAt)
  select id, itemId, userRoleId, bondValue, stars, createdAt from bonds;
insert or ignore into bondMembers select id, userRoleId, 1 from bonds;
insert or ignore into bondMembers select id, receiverId, 2 from bonds;
drop table bonds;
alter table bondsOfAll rename to bonds;

-- What has become of a bond: formed, released, or a star that a member has lifted it to.
create table bondEvents (
  id integer primary key,
  bondId text not null references bonds (id) on delete cascade,
  event text not null,
  userRoleId text not null references userRoles (id) on delete cascade,
  stars integer not null,
  createdAt integer not null
);
create index eventsOfBond on bondEvents (bondId);
insert into bondEvents (bondId, event, userRoleId, stars, createdAt)
  select id, 'formed', userRoleId, 0, createdAt from bonds;

-- What a role asks of others: to be bound by one of its cards, or to release a bond.
create table bondRequests (
  id text primary key,
  asks text not null,
  userRoleId text not null references userRoles (id) on delete cascade,
  -- The card, which is used up once all have agreed.
  itemId text references items (id),
  -- The bond to be released, or the one that the card has sealed.
  bondId text references bonds (id) on delete cascade,
  words text not null,
  -- One side has released it, and paid for that.
  isForced integer not null default 0,
  state text not null,
  createdAt integer not null
);
create index requestsOfBond on bondRequests (bondId);
create index requestsOfRole on bondRequests (userRoleId);

-- Whom a request concerns, who has asked included.
create table bondAnswers (
  requestId text not null references bondRequests (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  position integer not null,
  -- Nothing: no answer yet.
  agrees integer,
  -- The message that has told the role of it.
  messageId text,
  primary key (requestId, userRoleId)
);

-- What a gift was worth to a bond.
create table bondGifts (
  giftLogId text primary key references giftLogs (id) on delete cascade,
  bondId text not null references bonds (id) on delete cascade,
  bondValue integer not null
);
create index giftsOfBond on bondGifts (bondId);
