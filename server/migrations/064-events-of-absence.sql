-- What takes messages away is told however long a device was away.
drop index chatEventsByTime;
create index chatEventsByTime on chatEvents (time) where name not in ('revoked', 'deleted', 'cleared');
