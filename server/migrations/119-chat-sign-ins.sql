-- The newest login under each sign-in at the back end: by it a phone is known that starts anew.
create table chatSignIns (
  userId text not null,
  signIn text not null,
  login integer not null,
  primary key (userId, signIn)
) without rowid;
