alter table replyMarks add column createdAt integer not null default 0;
-- For those who are told what a role has said.
create index repliesOfRole on replies (userRoleId, createdAt);
create index repliesToRole on replies (toUserRoleId, createdAt);
