-- Works that only have the name of their kind come from applications that named none: no chooser offers them any more.
update categories set level = 4
where level = 3 and exists (select 1 from categories as kind where kind.id = categories.parentId and kind.name = categories.name);
