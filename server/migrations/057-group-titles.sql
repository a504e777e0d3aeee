-- What members of a level are called in a group, where its owner has changed it.
create table groupTitles (
  groupId text not null references roleGroups (id) on delete cascade,
  stage integer not null,
  title text not null,
  primary key (groupId, stage)
) without rowid;
