-- The way in that an account was given: 1 is the opening with its play, 0 the pages to fill in and a chat.
alter table accounts add column newBieSwitch integer not null default 1;
-- The end of the second of them.
alter table accounts add column introducedAt integer;

-- What a new user has told of himself.
create table introductions (
  userId text primary key references accounts (id) on delete cascade,
  gender text not null default '',
  birth text not null default '',
  hobby text not null default ''
);

-- Works that a new user likes, in the order of the choice.
create table interests (
  userId text not null references accounts (id) on delete cascade,
  position integer not null,
  businessId text not null,
  primary key (userId, position)
);
