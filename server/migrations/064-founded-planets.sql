-- What an application has become.
alter table planetApplications add column planetId text references planets (id) on delete cascade;
