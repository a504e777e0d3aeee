-- By the post's author, one of a post; labels are the back end's own.
alter table replies add column isPinned integer not null default 0;
