-- Pictures that an account collected, the lowest position first.
create table collectedEmoji (
  id text primary key,
  userId text not null references accounts (id) on delete cascade,
  emoji text not null,
  position integer not null,
  unique (userId, emoji)
);

create table usedEmoji (
  userId text not null references accounts (id) on delete cascade,
  emojiId text not null,
  usedAt integer not null,
  primary key (userId, emojiId)
);
