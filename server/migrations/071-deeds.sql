-- What played roles do, counted by day: "2024-05-01", in China.
create table deeds (
  userRoleId text not null references userRoles (id) on delete cascade,
  deed text not null,
  day text not null,
  number integer not null,
  primary key (userRoleId, deed, day)
) without rowid;

-- Whom or what it was done to today, so that the same counts once.
create table deedSubjects (
  day text not null,
  userRoleId text not null references userRoles (id) on delete cascade,
  deed text not null,
  subject text not null,
  primary key (day, userRoleId, deed, subject)
) without rowid;
