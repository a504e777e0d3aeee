-- What the app reports: usage events by name, and errors.
create table usageEvents (
  userId text,
  userRoleId text,
  event text not null,
  details text not null,
  createdAt integer not null
);

create table errorReports (
  userId text,
  msgType integer not null,
  details text not null,
  createdAt integer not null
);

-- One-time guides that a role has seen and pop-ups that an account has closed.
create table seenGuides (
  ownerId text not null,
  guideKey text not null,
  primary key (ownerId, guideKey)
);

-- Steps of the seven-day tasks that the app reports by itself.
create table doneTasks (
  userId text not null references accounts (id) on delete cascade,
  taskType text not null,
  doneAt integer not null,
  primary key (userId, taskType)
);

create table ratingPrompts (
  userId text not null references accounts (id) on delete cascade,
  triggerType integer not null,
  shownAt integer not null,
  stars integer
);

-- The newest package for each system (`appType` 2: Apple's, 1: the others). `digest` is the SHA-256 of the package,
-- `signature` the operator's over version and digest.
create table appVersions (
  appType integer primary key,
  version text not null,
  content text not null,
  forceUpdate integer not null default 0,
  isWgt integer not null default 0,
  downloadUrl text not null,
  digest text not null,
  signature text not null
);
