-- Things to wear that one role has given another. They lie in the receiver's bag once claimed.
create table itemGives (
  id text primary key,
  userRoleIdFrom text not null references userRoles (id),
  userRoleIdTo text not null references userRoles (id),
  itemId text not null references items (id),
  blessings text not null,
  createdAt integer not null,
  claimedAt integer
);
