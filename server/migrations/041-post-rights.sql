-- May choose the best posts and move posts between the areas of a planet.
alter table accounts add column isAreaAdmin integer not null default 0;
-- Where every role may post, whatever world it comes from.
alter table planets add column isNewUserPlanet integer not null default 0;
-- What posts that take part write among their topics.
alter table activities add column topic text not null default '';

create table postViews (
  userRoleId text not null references userRoles (id) on delete cascade,
  postId text not null references posts (id) on delete cascade,
  viewedAt integer not null,
  primary key (userRoleId, postId)
) without rowid;

-- Topics that somebody proposed for a planet, whether posts have them yet or not.
create table planetTopics (
  planetId text not null references planets (id) on delete cascade,
  topic text not null,
  createdAt integer not null,
  primary key (planetId, topic)
) without rowid;
