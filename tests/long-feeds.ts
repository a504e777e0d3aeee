import type { Services } from './fresh-services'

/** The first posts again and again, until there are more than anybody reads. */
export function fillFeeds({ world: { database } }: Services) {
  const columns = database
    .all<{ name: string }>(`select name from pragma_table_info('posts') where name != 'id'`)
    .map(({ name }) => `posts.${name}`)
    .join()
  database.run(
    `insert into posts (id, ${columns.replaceAll('posts.', '')}) select posts.id || copy.value, ${columns}
     from posts, json_each('[1,2,3,4,5,6,7,8,9,10,11,12,13,14,15]') as copy`,
  )
}
