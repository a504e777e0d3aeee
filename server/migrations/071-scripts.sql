-- Stories that one plays alone, line by line.
create table scripts (
  id text primary key,
  -- Its author.
  userRoleId text not null references userRoles (id),
  name text not null,
  descr text not null,
  cover text not null,
  -- JSON lists.
  labels text not null default '[]',
  lines text not null default '[]',
  playRole text not null default '',
  background text not null default '',
  characterAvatar text not null default '',
  -- 2: played on the web page `linkUrl`.
  type integer not null default 1,
  linkUrl text not null default '',
  isOnline integer not null default 1,
  -- Kept by the triggers below.
  likeCount integer not null default 0,
  replyCount integer not null default 0,
  createdAt integer not null
);
create index newScripts on scripts (createdAt, id);
create index scriptsOfRole on scripts (userRoleId);

create table scriptLikes (
  scriptId text not null references scripts (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  createdAt integer not null,
  primary key (scriptId, userRoleId)
) without rowid;

-- Those of a thread name the comment it began with, and whom they answer.
create table scriptReplies (
  id text primary key,
  scriptId text not null references scripts (id) on delete cascade,
  threadId text references scriptReplies (id) on delete cascade,
  userRoleId text not null references userRoles (id),
  toUserRoleId text references userRoles (id),
  content text not null,
  -- JSON lists.
  imgs text not null default '[]',
  atUserRoleIdList text not null default '[]',
  roleType integer not null default 1,
  replyCount integer not null default 0,
  likeCount integer not null default 0,
  createdAt integer not null
);
create index repliesOfScript on scriptReplies (scriptId, threadId, createdAt);
create index scriptRepliesOfThread on scriptReplies (threadId);
create index scriptRepliesOfRole on scriptReplies (userRoleId, createdAt);
create index scriptRepliesToRole on scriptReplies (toUserRoleId, createdAt);

-- `type`: 1 liked, 2 disliked.
create table scriptReplyMarks (
  replyId text not null references scriptReplies (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  type integer not null,
  createdAt integer not null,
  primary key (replyId, userRoleId)
) without rowid;

-- How far an account has come, whichever character it plays meanwhile.
create table scriptPlays (
  userId text not null references accounts (id) on delete cascade,
  scriptId text not null references scripts (id) on delete cascade,
  stepNum integer not null default 0,
  playedAt integer not null,
  primary key (userId, scriptId)
) without rowid;

create trigger scriptLiked after insert on scriptLikes begin
  update scripts set likeCount = likeCount + 1 where id = new.scriptId;
end;
create trigger scriptUnliked after delete on scriptLikes begin
  update scripts set likeCount = likeCount - 1 where id = old.scriptId;
end;
create trigger scriptCommented after insert on scriptReplies begin
  update scripts set replyCount = replyCount + 1 where id = new.scriptId;
  update scriptReplies set replyCount = replyCount + 1 where id = new.threadId;
end;
create trigger scriptUncommented after delete on scriptReplies begin
  update scripts set replyCount = replyCount - 1 where id = old.scriptId;
  update scriptReplies set replyCount = replyCount - 1 where id = old.threadId;
end;
create trigger scriptReplyMarked after insert on scriptReplyMarks begin
  update scriptReplies set likeCount = likeCount + (new.type = 1) where id = new.replyId;
end;
create trigger scriptReplyUnmarked after delete on scriptReplyMarks begin
  update scriptReplies set likeCount = likeCount - (old.type = 1) where id = old.replyId;
end;
