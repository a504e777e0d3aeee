-- The newest login that was made by each sign-in at the back end: a phone that starts anew still knows no other.
create table chatSignIns (
  userId text not null,
  signIn text not null,
  login integer not null,
  primary key (userId, signIn)
) without rowid;
