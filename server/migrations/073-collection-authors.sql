-- Whom the owner of a collection has asked to write for it too. `status`: 0 open, 1 accepted, 2 refused, 4 over: left,
-- removed, or asked anew. Without a collection that has been deleted.
create table coAuthors (
  id text primary key,
  postListId text references postLists (id) on delete set null,
  userRoleId text not null references userRoles (id) on delete cascade,
  status integer not null default 0,
  createdAt integer not null
);
create index coAuthorsOfList on coAuthors (postListId, status);

-- Where a post stands in its collection, the highest first: new ones stand first until they are moved.
alter table posts add column listPlace integer not null default 0;
update posts set listPlace = createdAt where postListId is not null;
drop index postsOfList;
create index postsOfList on posts (postListId, listPlace, id) where postListId is not null;
