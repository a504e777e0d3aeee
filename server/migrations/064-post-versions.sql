-- What edited posts said before. The lists are JSON.
create table postVersions (
  postId text not null references posts (id) on delete cascade,
  content text not null,
  imgs text not null,
  video text not null,
  videoImg text not null,
  topics text not null,
  writtenAt integer not null
);
create index versionsOfPost on postVersions (postId, writtenAt);
