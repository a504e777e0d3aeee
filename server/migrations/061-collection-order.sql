-- Where its role has put it among its collections.
alter table postLists add column place integer not null default 0;
