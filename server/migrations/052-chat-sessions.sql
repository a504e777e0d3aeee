-- The conversations of an account as the app's pages know them, and how far it has read in each. A group is here once the
-- account has read in it.
create table chatSessions (
  userId text not null,
  session text not null,
  conversation text not null,
  readSequence integer not null default 0,
  primary key (userId, session)
) without rowid;

insert into chatSessions
select userId, session, conversation, readSequence
from (select distinct session, conversation from chatMessages where session <> '')
join chatConversations using (conversation);

alter table chatConversations drop column readSequence;
