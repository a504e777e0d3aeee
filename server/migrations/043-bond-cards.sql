-- What an item costs; nothing: it isn't sold.
alter table items add column currencyType integer not null default 1;
alter table items add column currencyValue integer;
alter table items add column descr text not null default '';
-- With how many points a bond begins that this card seals.
alter table items add column bondValue integer not null default 0;
