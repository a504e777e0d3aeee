-- Guessing words, two roles at a time. A game is a group of the messaging service too, under the same id.
create table games (
  id text primary key,
  inviter text not null references userRoles (id) on delete cascade,
  invitee text not null references userRoles (id) on delete cascade,
  -- A GameStatus.
  status integer not null,
  createdAt integer not null
);
create index waitingGames on games (createdAt) where status = 1;

create table gameRounds (
  id text primary key,
  gameId text not null references games (id) on delete cascade,
  number integer not null,
  describer text not null,
  guesser text not null,
  word text,
  hint text,
  -- The message of the service after which its chat begins.
  startedAfter integer not null,
  isOver integer not null default 0,
  describerWantsMore integer not null default 0,
  guesserWantsMore integer not null default 0,
  unique (gameId, number)
);

create table gameAnswers (
  roundId text not null references gameRounds (id) on delete cascade,
  place integer not null,
  answer text not null,
  isRight integer not null,
  primary key (roundId, place)
) without rowid;
