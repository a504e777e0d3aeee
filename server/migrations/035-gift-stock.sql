-- How many of a gift an account has gained or, below zero, used.
create table bagLogs (
  id integer primary key,
  userId text not null references accounts (id) on delete cascade,
  itemId text not null,
  count integer not null,
  descr text not null,
  createdAt integer not null
);
create index bagLogsOfAccount on bagLogs (userId, id);
