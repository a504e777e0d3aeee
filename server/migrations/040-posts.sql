alter table posts add column video text not null default '';
alter table posts add column videoImg text not null default '';
-- Of the video, in ms.
alter table posts add column duration integer not null default 0;
-- A JSON list of the mentioned roles, in the order of the text.
alter table posts add column atUserRoleIdList text not null default '[]';
alter table posts add column canCopy integer not null default 1;
alter table posts add column isPrivate integer not null default 0;
alter table posts add column isApplyGood integer not null default 0;
-- In the selection of the best.
alter table posts add column isGood integer not null default 0;
-- When its author pinned it on its home.
alter table posts add column pinnedAt integer;
-- Stands first on its planet.
alter table posts add column isNotice integer not null default 0;
alter table posts add column editedAt integer;
alter table posts add column repliedAt integer not null default 0;
-- Kept by the triggers below.
alter table posts add column likeCount integer not null default 0;
alter table posts add column replyCount integer not null default 0;
-- What the recommended feed goes by: every like and comment makes a post an hour younger, up to three days.
alter table posts add column heat integer generated always as
  (createdAt + min(72, likeCount + 2 * replyCount) * 3600000) virtual;

-- Without row ids, which would double the work of the largest table.
alter table postLikes rename to formerPostLikes;
create table postLikes (
  postId text not null references posts (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  createdAt integer not null,
  primary key (postId, userRoleId)
) without rowid;
insert into postLikes select postId, userRoleId, createdAt from formerPostLikes;
drop table formerPostLikes;

update posts set repliedAt = createdAt,
  likeCount = (select count(*) from postLikes where postId = posts.id);

-- Every feed is read along one of these, from where its last page ended.
drop index postsOfPlanet;
create index postsOfPlanet on posts (planetId, createdAt, id);
create index answeredPostsOfPlanet on posts (planetId, repliedAt, id);
create index newPosts on posts (createdAt, id);
create index hotPosts on posts (heat, id);
create index answeredPosts on posts (repliedAt, id);
create index goodPosts on posts (createdAt, id) where isGood;
create index giftLogsOfPost on giftLogs (postId, userRoleIdFrom) where postId != '';
create index blocksOfTarget on blocks (targetUserRoleId, kind);

create table postTopics (
  postId text not null references posts (id) on delete cascade,
  position integer not null,
  topic text not null,
  primary key (postId, position)
);
create index postsOfTopic on postTopics (topic, postId);

-- Comments. Those of a thread name the comment it began with, and whom they answer.
create table replies (
  id text primary key,
  postId text not null references posts (id) on delete cascade,
  threadId text references replies (id) on delete cascade,
  userRoleId text not null references userRoles (id),
  toUserRoleId text references userRoles (id),
  content text not null,
  -- JSON lists.
  imgs text not null default '[]',
  atUserRoleIdList text not null default '[]',
  roleType integer not null default 1,
  -- 1 pinned, 3 the post's best comment.
  labelType integer not null default 0,
  replyCount integer not null default 0,
  likeCount integer not null default 0,
  dislikeCount integer not null default 0,
  createdAt integer not null
);
create index repliesOfPost on replies (postId, threadId, createdAt);
create index repliesOfThread on replies (threadId);

-- `type`: 1 liked, 2 disliked.
create table replyMarks (
  replyId text not null references replies (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  type integer not null,
  primary key (replyId, userRoleId)
) without rowid;

create table recommendedPosts (
  postId text not null references posts (id) on delete cascade,
  userId text not null references accounts (id) on delete cascade,
  primary key (postId, userId)
);

create trigger liked after insert on postLikes begin
  update posts set likeCount = likeCount + 1 where id = new.postId;
end;
create trigger unliked after delete on postLikes begin
  update posts set likeCount = likeCount - 1 where id = old.postId;
end;
create trigger commented after insert on replies begin
  update posts set replyCount = replyCount + 1, repliedAt = max(repliedAt, new.createdAt) where id = new.postId;
  update replies set replyCount = replyCount + 1 where id = new.threadId;
end;
create trigger uncommented after delete on replies begin
  update posts set replyCount = replyCount - 1 where id = old.postId;
  update replies set replyCount = replyCount - 1 where id = old.threadId;
end;
create trigger marked after insert on replyMarks begin
  update replies set likeCount = likeCount + (new.type = 1), dislikeCount = dislikeCount + (new.type = 2)
  where id = new.replyId;
end;
create trigger unmarked after delete on replyMarks begin
  update replies set likeCount = likeCount - (old.type = 1), dislikeCount = dislikeCount - (old.type = 2)
  where id = old.replyId;
end;
