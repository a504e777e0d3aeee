create table cardLabels (
  id text primary key,
  label text not null,
  position integer not null
);

-- The social card of a role. `labelIds` is a JSON list.
create table roleCards (
  userRoleId text primary key references userRoles (id) on delete cascade,
  labelIds text not null default '[]',
  signatureTitle text not null default '',
  signatureContent text not null default ''
);
