create table planets (
  id text primary key,
  name text not null unique,
  icon text not null,
  descr text not null,
  headBg text not null default '',
  notice text not null default '',
  heat integer not null default 0,
  position integer not null
);

-- Three levels: area, kind, work. `type` is that of the roles below it.
create table categories (
  id text primary key,
  parentId text references categories (id),
  level integer not null,
  name text not null,
  icon text not null default '',
  type integer not null,
  position integer not null
);
create index categoriesOfParent on categories (parentId, position);

-- The catalogue: characters that any account may play.
create table roles (
  id text primary key,
  name text not null,
  type integer not null,
  headIcon text not null,
  descr text not null,
  categoryId text not null references categories (id),
  planetId text not null references planets (id),
  createrUserId text,
  canBePlayedOthers integer not null default 1,
  -- How many accounts have played it; the last one's `userNum`.
  userCount integer not null default 0,
  isNamedMyself integer not null default 0,
  age text,
  gender text,
  height text,
  weight text,
  appearanceFeatures text,
  characterTraits text,
  interestsHobbies text,
  characterExperiences text,
  createdAt integer not null
);
create index rolesOfCategory on roles (categoryId, userCount);
create index rolesOfPlanet on roles (planetId, userCount);

create table roleAvatars (
  id text primary key,
  roleId text not null references roles (id) on delete cascade,
  headIconUrl text not null,
  position integer not null
);
create index avatarsOfRole on roleAvatars (roleId, position);

-- A role as one account plays it.
create table userRoles (
  id text primary key,
  userId text not null references accounts (id),
  roleId text not null references roles (id),
  pid text not null unique,
  userNum integer not null,
  roleHeadIcon text not null,
  signature text not null default '',
  -- Joined by commas.
  tags text not null default '',
  headBg text not null default '',
  cardBg text not null default '',
  experience integer not null default 0,
  pinnedAt integer,
  isHide integer not null default 0,
  -- Empty until it is first taken on.
  playedAt integer,
  createdAt integer not null,
  unique (userId, roleId)
);

-- Pictures that a role showed before, to go back to.
create table formerAvatars (
  id text primary key,
  userRoleId text not null references userRoles (id) on delete cascade,
  headIconUrl text not null,
  createdAt integer not null,
  unique (userRoleId, headIconUrl)
);

create table items (
  id text primary key,
  type integer not null,
  name text not null,
  imageUrl text not null,
  -- What the app draws when the item is worn: a picture's address or the name of a bubble skin.
  resource text not null
);

create table wornItems (
  userRoleId text not null references userRoles (id) on delete cascade,
  type integer not null,
  itemId text not null references items (id),
  primary key (userRoleId, type)
);
