-- Several things that are bought, and given away, as one.
create table festivePacks (
  id text primary key,
  name text not null,
  descr text not null,
  -- 1: something for the owner's role and something for a friend's; 2: all for the owner's.
  type integer not null,
  imageUrl text not null,
  position integer not null
);

create table festivePackItems (
  packId text not null references festivePacks (id) on delete cascade,
  position integer not null,
  -- In `items` or `gifts`.
  itemId text not null,
  -- 1: the owner's role gets it, 2: the friend's.
  recipientType integer not null default 1,
  -- What the letter to the friend begins with.
  blessings text not null default '',
  primary key (packId, position)
);

create table heldFestivePacks (
  userId text not null references accounts (id) on delete cascade,
  packId text not null references festivePacks (id),
  count integer not null,
  isNew integer not null default 1,
  primary key (userId, packId)
);
