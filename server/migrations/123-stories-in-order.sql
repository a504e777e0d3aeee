-- New posts stand last in a collection, so that a story is read from its first part on. Collections that nobody has put in
-- order had the newest first: they are turned round.
update posts set listPlace = turned.place from (
  select id, min(listPlace) over list + max(listPlace) over list - listPlace as place from posts
  where postListId is not null and not exists (
    select 1 from posts as earlier join posts as later on later.postListId = earlier.postListId
    where earlier.postListId = posts.postListId and earlier.createdAt < later.createdAt
      and earlier.listPlace > later.listPlace)
  window list as (partition by postListId)
) as turned where turned.id = posts.id;
