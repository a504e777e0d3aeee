-- How many days an item lasts once it is bound to a role; nothing: for good.
alter table items add column days integer;
-- An `ItemQuality`.
alter table items add column rarity integer not null default 1;
-- What is bound to a role, which alone can wear it.
create table decorations (
  userRoleId text not null references userRoles (id) on delete cascade,
  itemId text not null references items (id),
  type integer not null,
  expiresAt integer not null default 8640000000000000,
  -- When it was bound or put on last.
  usedAt integer not null,
  isWorn integer not null default 0,
  -- Its player hasn't seen it since it was bound.
  isNew integer not null default 0,
  primary key (userRoleId, itemId)
);
create unique index wornDecorations on decorations (userRoleId, type) where isWorn;
insert into decorations (userRoleId, itemId, type, usedAt, isWorn)
  select userRoleId, itemId, type, 0, 1 from wornItems;
drop table wornItems;
