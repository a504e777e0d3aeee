-- Since when an uploaded cover waits for the operators. Until then its owner alone sees it.
alter table postLists add column coverSentAt integer;
create index waitingCovers on postLists (coverSentAt) where coverSentAt is not null;
