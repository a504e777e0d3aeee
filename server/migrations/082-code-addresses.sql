-- From where a login code was asked for; empty: from the machine itself.
alter table smsCodes add column address text not null default '';
