-- Pictures that wait for the operators, or have been decided on: 1 waits, 2 approved, 4 refused.
create table avatarReviews (
  id text primary key,
  userRoleId text not null references userRoles (id) on delete cascade,
  headIconUrl text not null,
  -- Worn by the role alone; the others go into the library of its character.
  isOwn integer not null,
  status integer not null default 1,
  createdAt integer not null
);
create index avatarReviewsOfRole on avatarReviews (userRoleId, createdAt);
