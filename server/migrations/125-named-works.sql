-- A work may have the name of its kind: what has characters that no user has created was never one without a name.
update categories set level = 3
where level = 4 and exists (select 1 from roles where categoryId = categories.id and createrUserId is null);
