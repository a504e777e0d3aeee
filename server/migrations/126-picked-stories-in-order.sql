-- Collections that were begun with several posts at once still have those first that were written later. What was picked
-- has its place by when the collection was made, what was written into it by its own time, and what came since new posts
-- stand last was written after all places. Where a post stands otherwise, somebody has put the collection in order.
with standing as (
  select posts.id, postListId, listPlace, posts.createdAt, max(listPlace) over list as first, case
    when posts.createdAt > max(listPlace) over list + 1000 then 3
    when abs(listPlace - postLists.createdAt) < 1000 then 1
    when abs(listPlace - posts.createdAt) < 1000 then 2
  end as part
  from posts join postLists on postLists.id = postListId
  window list as (partition by postListId)
)
update posts set listPlace = ordered.place from (
  select id, first + 1 - row_number() over (
    partition by postListId order by part, iif(part = 2, createdAt, -listPlace)
  ) as place
  from standing where postListId not in (select postListId from standing where part is null)
) as ordered where ordered.id = posts.id;
