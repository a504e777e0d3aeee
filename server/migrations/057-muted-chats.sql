-- The account does not want to be told of new messages there.
alter table chatSessionStates add column isMuted integer not null default 0;
