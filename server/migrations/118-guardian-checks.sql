-- A new password of the teen mode comes with the old one: no earlier check is remembered.
alter table sessions drop column guardianAt;
