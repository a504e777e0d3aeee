-- The message that has told the master of it: it also tells what has become of it.
alter table apprenticeApplications add column messageId text;
