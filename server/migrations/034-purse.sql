-- Every change of a balance, with its sign. `currency` is that of a price: 1 星钻, 2 云栖币.
create table ledger (
  id integer primary key,
  userId text not null references accounts (id) on delete cascade,
  currency integer not null,
  amount integer not null,
  descr text not null,
  createdAt integer not null
);
create index ledgerOfAccount on ledger (userId, currency, id);
insert into ledger (userId, currency, amount, descr, createdAt)
  select id, 1, usableStar, '原有余额', createdAt from accounts where usableStar > 0
  union all select id, 2, usableQib, '原有余额', createdAt from accounts where usableQib > 0;

-- `takenAt`: when the payment service has taken the money; the back end hears of it at `heardAt`, or later.
-- A newer order closes those that wait for a payment app: they can't be paid any more.
alter table orders add column price integer not null default 0;
alter table orders add column payChannel integer not null default 1;
alter table orders add column closedAt integer;
alter table orders add column takenAt integer;
alter table orders add column heardAt integer;
update orders set takenAt = paidAt, heardAt = paidAt;
create index ordersOfAccount on orders (userId, takenAt);

alter table appleReceipts add column userId text not null default '';
alter table appleReceipts add column heardAt integer not null default 0;

-- Who a user is by law. The number itself is not kept.
create table realNames (
  userId text primary key references accounts (id) on delete cascade,
  realName text not null,
  maskedNumber text not null,
  birthday text not null
);

-- What was asked for once and only once, and its answer.
create table requestsOnce (
  userId text not null references accounts (id) on delete cascade,
  requestId text not null,
  digest text not null,
  answer text not null,
  createdAt integer not null,
  primary key (userId, requestId)
);
create index oldRequestsOnce on requestsOnce (createdAt);
