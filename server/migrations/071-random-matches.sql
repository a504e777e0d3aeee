-- Who was picked for a role that asked for somebody to play with. Counted by the account's day.
create table randomMatches (
  userRoleId text not null references userRoles (id) on delete cascade,
  matchedRoleId text not null references userRoles (id) on delete cascade,
  matchedAt integer not null
);
create index randomMatchesOfRole on randomMatches (userRoleId, matchedAt);
