-- What users tell the operators; `imgs` is a JSON list of addresses, `systemInfo` what their phone says of itself.
create table feedback (
  id text primary key,
  userId text not null references accounts (id) on delete cascade,
  content text not null,
  imgs text not null,
  systemInfo text not null,
  createdAt integer not null
);
