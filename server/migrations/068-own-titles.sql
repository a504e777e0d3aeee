-- An `ItemQuality`.
alter table titles add column quality integer not null default 1;
alter table titles add column description text not null default '';
-- Those that a role may wear.
create table ownedTitles (
  userRoleId text not null references userRoles (id) on delete cascade,
  titleId text not null references titles (id),
  gainedAt integer not null,
  expiresAt integer not null default 8640000000000000,
  -- Its player hasn't seen it since the role has it.
  isNew integer not null default 0,
  primary key (userRoleId, titleId)
);
insert into ownedTitles (userRoleId, titleId, gainedAt) select id, titleId, 0 from userRoles where titleId is not null;
