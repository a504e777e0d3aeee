-- What users report to the operators; `type` tells which of the ids names it.
create table reports (
  id text primary key,
  userRoleIdFrom text not null references userRoles (id) on delete cascade,
  userRoleIdTo text references userRoles (id) on delete cascade,
  type text not null,
  subjectId text not null default '',
  reason text not null,
  content text not null default '',
  imgs text not null default '[]',
  createdAt integer not null
);
