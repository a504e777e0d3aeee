-- Where two roles stage their stories, one at a time. `session` is their conversation.
create table theaters (
  id text primary key,
  session text not null unique,
  -- A new one when a story has ended.
  storyId text not null,
  -- None before the story has started.
  actId text,
  -- What one of the two proposes ('start', 'nextAct', 'end') until the other has answered.
  proposal text,
  proposedBy text references userRoles (id) on delete cascade,
  proposedAt integer,
  -- Who arranges the acts. Heard: a sign of the open list. Busy: the last thing that was done there.
  editor text references userRoles (id) on delete cascade,
  editorHeardAt integer,
  editorBusyAt integer
);
create index openProposals on theaters (proposedAt) where proposedAt is not null;

create table players (
  theaterId text not null references theaters (id) on delete cascade,
  userRoleId text not null references userRoles (id) on delete cascade,
  -- Plays along now.
  isInside integer not null default 0,
  primary key (theaterId, userRoleId)
);

-- Those of the story that is being staged.
create table acts (
  id text primary key,
  theaterId text not null references theaters (id) on delete cascade,
  place integer not null,
  title text not null,
  content text not null,
  backgroundImage text not null
);
create index actsOfTheater on acts (theaterId, place);
