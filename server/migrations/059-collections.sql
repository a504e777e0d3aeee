-- What a role has gathered of its posts. A post stands in one at most.
create table postLists (
  id text primary key,
  userRoleId text not null references userRoles (id) on delete cascade,
  title text not null,
  descr text not null,
  coverImage text not null default '',
  defaultImgIndex integer not null default 0,
  topics text not null default '[]',
  createdAt integer not null,
  updatedAt integer not null
);
create index postListsOfRole on postLists (userRoleId, updatedAt);
alter table posts add column postListId text references postLists (id) on delete set null;
create index postsOfList on posts (postListId, createdAt, id) where postListId is not null;
