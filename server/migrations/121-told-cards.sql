-- What a card tells of, by its id, and the message that has told it: no other one does.
create table toldCards (
  thing text primary key,
  -- The message's, whose id it has chosen.
  userId text not null references accounts (id) on delete cascade,
  messageId text not null
) without rowid;
create index cardsOfMessage on toldCards (userId, messageId);

insert into toldCards
  select giftLogs.id, userId, messageId from giftLogs join userRoles on userRoles.id = userRoleIdFrom
  where messageId is not null
  union all
  select apprenticeApplications.id, userId, messageId
  from apprenticeApplications join userRoles on userRoles.id = discipleId
  where messageId is not null
  union all
  -- Several are asked, each by a message of its own.
  select requestId || ' ' || bondAnswers.userRoleId, userId, messageId
  from bondAnswers join bondRequests on bondRequests.id = requestId
  join userRoles on userRoles.id = bondRequests.userRoleId
  where messageId is not null;

create index gamesBetween on games (inviter, invitee, createdAt);

alter table giftLogs drop column messageId;
alter table apprenticeApplications drop column messageId;
alter table bondAnswers drop column messageId;

-- Something to wear out of a festive pack is the role's at once; its box is opened later all the same.
alter table itemGives add column isBound integer not null default 0;
update itemGives set isBound = 1 where claimedAt = createdAt;
