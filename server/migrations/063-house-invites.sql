-- Invitations to the house of a friend's role; each holds for a day.
create table houseInvites (
  id text primary key,
  userRoleId text not null references userRoles (id) on delete cascade,
  guestRoleId text not null references userRoles (id) on delete cascade,
  -- The hosted pages keep the houses.
  userHouseId text not null,
  createdAt integer not null
);
