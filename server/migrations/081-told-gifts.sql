-- The message that told of a gift: none tells of it twice.
alter table giftLogs add column messageId text;
