-- What an order buys stands in it: its tier may be gone when the money comes.
alter table orders add column star integer not null default 0;
alter table orders add column tierName text not null default '';
alter table orders add column appleProductId text not null default '';
update orders set
  star = replace(tierId, 'star-', '') + case tierId
    when 'star-180' then 10
    when 'star-300' then 25
    when 'star-680' then 70
    when 'star-1280' then 150
    when 'star-3280' then 450
    else 0 end,
  tierName = replace(tierId, 'star-', '') || '星钻',
  appleProductId = replace(tierId, '-', '.');

create table receiptsOfApple (
  receipt text primary key,
  productId text not null,
  userId text not null default '',
  heardAt integer not null default 0,
  orderId text references orders (id) on delete cascade
);
insert into receiptsOfApple select receipt, productId, userId, heardAt, orderId from appleReceipts;
drop table appleReceipts;
alter table receiptsOfApple rename to appleReceipts;
create index receiptsOfOrder on appleReceipts (orderId);
