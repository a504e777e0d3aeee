-- `subType`: -1 to one role, 1 to a group in random shares, 3 to one member of a group.
create table redPackets (
  id text primary key,
  userRoleId text not null references userRoles (id),
  groupId text references roleGroups (id),
  toUserRoleId text references userRoles (id),
  subType integer not null,
  totalAmount integer not null,
  totalNum integer not null,
  grabRedRoleLevel integer not null default 0,
  bless text not null,
  createdAt integer not null,
  -- When what nobody had claimed went back.
  returnedAt integer
);
create index openRedPackets on redPackets (createdAt) where returnedAt is null;

create table redPacketClaims (
  redPacketId text not null references redPackets (id) on delete cascade,
  userRoleId text not null references userRoles (id),
  amount integer not null,
  createdAt integer not null,
  primary key (redPacketId, userRoleId)
);
