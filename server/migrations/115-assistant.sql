-- What users ask the assistant, with its whole answer. Rounds are counted by the day of their question.
create table assistantRounds (
  number integer primary key,
  userId text not null references accounts (id) on delete cascade,
  requestId text not null,
  question text not null,
  answer text not null,
  -- What the answer is about, for whoever asks for more of it.
  topic text not null,
  -- 1 like, 2 dislike.
  opinion integer not null default 0,
  day text not null,
  unique (userId, requestId)
);
create index assistantRoundsOfDay on assistantRounds (userId, day);
