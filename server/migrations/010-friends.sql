-- `status`: 1 open, 2 accepted, 3 refused, 5 ignored.
create table friendRequests (
  id text primary key,
  userRoleIdFrom text not null references userRoles (id) on delete cascade,
  userRoleIdTo text not null references userRoles (id) on delete cascade,
  addWording text not null default '',
  addSource integer not null,
  status integer not null default 1,
  isRead integer not null default 0,
  createdAt integer not null,
  updatedAt integer not null
);
create index friendRequestsBySender on friendRequests (userRoleIdFrom, userRoleIdTo);
create index friendRequestsByReceiver on friendRequests (userRoleIdTo, status);

-- A friendship has a row a side: what the role keeps about its friend. An ended one stays, since the app asks for it
-- when it hears of the end.
create table friends (
  id text primary key,
  userRoleId text not null references userRoles (id) on delete cascade,
  friendRoleId text not null references userRoles (id) on delete cascade,
  requestId text not null references friendRequests (id),
  remark text not null default '',
  isFollow integer not null default 0,
  -- The friendship's level that the role's player has been told of.
  shownLevel integer not null default 1,
  createdAt integer not null,
  updatedAt integer not null,
  endedAt integer,
  unique (userRoleId, friendRoleId)
);

insert into friendRequests (id, userRoleIdFrom, userRoleIdTo, addSource, status, isRead, createdAt, updatedAt)
select id, userRoleIdA, userRoleIdB, 2, 2, 1, createdAt, createdAt from friendships;
insert into friends (id, userRoleId, friendRoleId, requestId, createdAt, updatedAt)
select lower(hex(randomblob(10))), userRoleIdA, userRoleIdB, id, createdAt, createdAt from friendships
union all
select lower(hex(randomblob(10))), userRoleIdB, userRoleIdA, id, createdAt, createdAt from friendships;
drop table friendships;

-- How far two roles have come by talking. `session` is their conversation; `speaker` waits for an answer.
create table friendshipPoints (
  session text primary key,
  points integer not null default 0,
  speaker text,
  day text not null default '',
  dayPoints integer not null default 0
);

create table roleMutes (
  userRoleId text primary key references userRoles (id) on delete cascade,
  endsAt integer not null
);
