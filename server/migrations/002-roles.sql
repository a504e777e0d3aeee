create table userRoles (
  id text primary key,
  userId text not null references accounts (id)
);
