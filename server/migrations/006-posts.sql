create table posts (
  id text primary key,
  userRoleId text not null references userRoles (id),
  planetId text not null references planets (id),
  -- The area of the planet, a `PostType` code.
  type integer not null,
  content text not null,
  -- A JSON list of addresses.
  imgs text not null default '[]',
  createdAt integer not null
);
create index postsOfRole on posts (userRoleId, createdAt);
create index postsOfPlanet on posts (planetId, createdAt);

create table postLikes (
  postId text not null references posts (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  createdAt integer not null,
  primary key (postId, userRoleId)
);
