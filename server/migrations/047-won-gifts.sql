-- What was won in a task lasts until `expiresAt`; what lasts for good, until the last moment that a date can name.
create table bagUntil (
  userId text not null references accounts (id) on delete cascade,
  itemId text not null,
  expiresAt integer not null default 8640000000000000,
  count integer not null,
  receivedAt integer not null,
  isNew integer not null default 0,
  primary key (userId, itemId, expiresAt)
);
insert into bagUntil (userId, itemId, count, receivedAt, isNew)
  select userId, itemId, count, receivedAt, isNew from bag;
drop table bag;
alter table bagUntil rename to bag;
