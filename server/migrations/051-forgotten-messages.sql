-- What an account no longer wants to see, though the others do: single messages, and what was said in a conversation
-- until it deleted it.
create table chatDeletedMessages (
  userId text not null,
  message integer not null,
  time integer not null,
  primary key (userId, message)
) without rowid;

create table chatClearedSessions (
  userId text not null,
  session text not null,
  message integer not null,
  primary key (userId, session)
) without rowid;
