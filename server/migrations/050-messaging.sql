-- `conversation` is "GROUP" and the group's id, or the two accounts in text order joined by ":".
-- `session` is the conversation as the app's pages know it: a role pair, a group or the notices to an account.
-- `position` is the place among all messages of the service.
create table chatMessages (
  position integer primary key autoincrement,
  conversation text not null,
  sequence integer not null,
  random integer not null,
  time integer not null,
  id text not null,
  sender text not null,
  receiver text not null,
  session text not null,
  type text not null,
  payload text not null,
  customData text not null,
  attention integer not null,
  fromServer integer not null,
  revokedBy text,
  revokeReason text,
  revokedAt integer
);
create unique index chatMessagesBySequence on chatMessages (conversation, sequence);
create unique index chatMessagesById on chatMessages (sender, id);
create index chatMessagesByTime on chatMessages (conversation, time);
create index chatMessagesBySession on chatMessages (session, position);

-- The newest login of an account ends the older ones; its events are numbered without gaps.
create table chatLogins (
  userId text primary key,
  login integer not null default 0,
  device text not null default '',
  lastEvent integer not null default 0
) without rowid;

create table chatEvents (
  userId text not null,
  number integer not null,
  name text not null,
  message integer not null,
  time integer not null,
  primary key (userId, number)
) without rowid;
create index chatEventsByTime on chatEvents (time);

create table chatConversations (
  userId text not null,
  conversation text not null,
  readSequence integer not null default 0,
  silent integer not null default 0,
  primary key (userId, conversation)
) without rowid;

create table chatSessionStates (
  userId text not null,
  id text not null,
  isDelete integer not null default 0,
  isPinned integer not null default 0,
  primary key (userId, id)
) without rowid;

create table chatGroups (
  groupID text primary key,
  name text not null,
  avatar text not null,
  introduction text not null,
  notification text not null,
  maxMemberCount integer not null,
  createTime integer not null,
  lastInfoTime integer not null
) without rowid;
