-- What users would have liked to find; the operators read it.
create table planetApplications (
  userId text primary key references accounts (id) on delete cascade,
  name text not null,
  icon text not null,
  categoryId text not null references categories (id) on delete cascade,
  descr text not null,
  reason text not null,
  createdAt integer not null
);
