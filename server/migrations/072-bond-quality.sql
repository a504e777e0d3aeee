-- Of a card that seals a bond: N, R, SR, SSR, SP or UR.
alter table items add column bondQuality text not null default '';
