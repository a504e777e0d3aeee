create table titles (
  id text primary key,
  name text not null,
  imageUrl text not null
);
-- The one that a role wears beside its name.
alter table userRoles add column titleId text references titles (id);
