-- What has been claimed for tasks, once: by a role on a day, or by an account in its first days (`day` is empty then).
create table taskRewards (
  ownerId text not null,
  task text not null,
  day text not null default '',
  claimedAt integer not null,
  primary key (ownerId, task, day)
) without rowid;
