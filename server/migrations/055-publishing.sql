-- Whether a post stands on its author's home, beside its planet.
alter table posts add column isSyncMy integer not null default 1;
