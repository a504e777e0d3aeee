-- What earns experience has a name of its own: a deed is what a phone keeps until it is done and told.
alter table deeds rename to merits;
alter table merits rename column deed to merit;
alter table deedSubjects rename to meritSubjects;
alter table meritSubjects rename column deed to merit;
