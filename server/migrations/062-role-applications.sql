-- New characters that players ask for. `body` is a JSON record, as the app has sent it.
create table roleApplications (
  id text primary key,
  userId text not null references accounts (id) on delete cascade,
  type integer not null,
  body text not null,
  -- 1 waits, 2 approved, 3 withdrawn, 4 refused.
  status integer not null default 1,
  -- The character that it has become.
  roleId text references roles (id) on delete set null,
  -- Since when it waits.
  sentAt integer not null,
  createdAt integer not null
);
create index roleApplicationsOfUser on roleApplications (userId, type, createdAt);
