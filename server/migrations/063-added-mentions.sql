-- Roles that an edit has newly mentioned in a post: they are told of it from then on, not as of the day it was written.
create table addedMentions (
  userRoleId text not null references userRoles (id) on delete cascade,
  postId text not null references posts (id) on delete cascade,
  createdAt integer not null,
  primary key (userRoleId, postId)
) without rowid;
create index addedMentionsOfPost on addedMentions (postId);
