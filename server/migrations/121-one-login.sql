-- When its account logged in anew. That ends a login for good, so the messaging service keeps no list of them any more.
alter table sessions add column endedAt integer;
update sessions set endedAt = createdAt
  where exists (select 1 from sessions as newer where newer.userId = sessions.userId and newer.rowid > sessions.rowid);
create index sessionsOfAccount on sessions (userId);
drop table chatSignIns;
