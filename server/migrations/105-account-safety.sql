-- When its user asked to be forgotten; a login takes that back.
alter table accounts add column leavingSince integer;
create index accountsLeaving on accounts (leavingSince) where leavingSince is not null;

-- When somebody last proved on this sign-in to know the password of the teen mode.
alter table sessions add column guardianAt integer;

-- Wrong tries since the last right one, by what was tried. Times are milliseconds since the epoch.
create table wrongTries (
  userId text not null references accounts (id) on delete cascade,
  kind text not null,
  count integer not null,
  lastAt integer not null,
  primary key (userId, kind)
);
