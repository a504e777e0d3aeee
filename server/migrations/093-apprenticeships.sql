-- Who asks whom to be taken as a disciple, with which gift. Status: 1 open, 2 accepted, 3 refused, 5 void.
create table apprenticeApplications (
  id text primary key,
  masterId text not null references userRoles (id) on delete cascade,
  discipleId text not null references userRoles (id) on delete cascade,
  itemId text not null references items (id),
  declaration text not null,
  source integer not null,
  status integer not null default 1,
  createdAt integer not null
);
create index applicationsToMaster on apprenticeApplications (masterId, status);
create index applicationsOfDisciple on apprenticeApplications (discipleId, status);

-- All that has made a master worth more, as it was named and drawn then. Masters may add to it themselves.
create table masterGains (
  masterId text not null references userRoles (id) on delete cascade,
  giverId text not null references userRoles (id) on delete cascade,
  giftName text not null,
  giftImage text not null,
  giftCount integer not null,
  worth real not null,
  createdAt integer not null
);
create index gainsOfMaster on masterGains (masterId, createdAt);

alter table apprenticeships rename to formerApprenticeships;
drop index apprenticesOfMaster;

create table apprenticeships (
  id text primary key,
  masterId text not null references userRoles (id) on delete cascade,
  discipleId text not null references userRoles (id) on delete cascade,
  -- The gift that the disciple has come with.
  itemId text references items (id),
  -- How much the disciple's gifts have made the master worth.
  guardValue real not null default 0,
  createdAt integer not null,
  -- When they have parted, and who wanted it: 1 the disciple, 2 the master.
  endedAt integer,
  endedBy integer,
  unique (masterId, discipleId)
);
create unique index onlyMaster on apprenticeships (discipleId) where endedAt is null;

insert into masterGains (masterId, giverId, giftName, giftImage, giftCount, worth, createdAt)
select masterId, discipleId, giftName, icon, giftCount, giftCount * friendship, giftLogs.createdAt
from formerApprenticeships
join giftLogs on userRoleIdFrom = discipleId and userRoleIdTo = masterId
join gifts on gifts.id = giftId;

insert into apprenticeships (id, masterId, discipleId, guardValue, createdAt)
select lower(hex(randomblob(10))), masterId, discipleId,
  (select ifnull(sum(worth), 0) from masterGains as gains
   where gains.masterId = former.masterId and giverId = discipleId),
  createdAt
from formerApprenticeships as former;

drop table formerApprenticeships;
