-- When the followed role has seen its new follower.
alter table follows add column seenAt integer;
update follows set seenAt = createdAt;
