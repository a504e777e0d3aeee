-- What is unread in a session lies behind a sequence.
create index chatMessagesBySessionOrder on chatMessages (session, sequence);
