-- With what worth as a master an apprenticeship begins that this item brings.
alter table items add column masterValue integer not null default 0;
