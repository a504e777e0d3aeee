-- Its owner hasn't opened the bag since it came.
alter table bag add column isNew integer not null default 0;
