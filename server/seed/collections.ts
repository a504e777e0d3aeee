/*
 * Seeds collections of posts together with their authors. Each becomes a row in `postLists` owned
 * by the first author, and the others become co-authors who have already accepted. The id depends
 * on the mark alone, so that code which knows the mark can refer to the collection.
 */
import { DAY } from '@/base/durations'
import type { Database } from '../database'
import { Invited } from '../collections/authors'
import { recordId } from '../ids'
import { seededRoleId } from './role-id'

/** What is read in one go, by the mark that its posts carry; whoever owns it stands first among its authors. */
const collections: Record<
  string,
  { title: string; descr: string; cover: number; topics: string[]; authors: string[] }
> = {
  town: {
    title: '云栖镇夜话',
    descr: '一间客栈、一座信铺、一条渡船、一家修星星的铺子。四个邻居轮流写，写到灯都熄了为止。',
    cover: 3,
    topics: ['云栖镇', '睡前读一篇'],
    authors: ['05/lamp-keeper', '06/ferry-man', '07/paper-crane', '08/star-smith'],
  },
  road: {
    title: '走着去，走着回来',
    descr: '十万八千里的流水账。师父记心事，悟空记跟头，八戒记馒头。',
    cover: 1,
    topics: ['十万八千里'],
    authors: ['03/tang-sanzang', '01/sun-wukong', '04/zhu-bajie'],
  },
  rain: {
    title: '潇湘馆听雨',
    descr: '残荷、诗稿，和漏听的几片落花。下雨天翻开，天晴了就合上。',
    cover: 5,
    topics: [],
    authors: ['02/lin-daiyu'],
  },
}

export const collectionId = (mark: string) => recordId(`collection ${mark}`)

export function seedCollections(database: Database) {
  const now = Date.now()
  // `words` is what remains, title and description, and goes in under these names as columns.
  for (const [mark, { cover, topics, authors, ...words }] of Object.entries(collections)) {
    const id = collectionId(mark)
    // Order matters: for the town, lamp-keeper owns the list and three others join.
    const [owner = '', ...others] = authors.map(seededRoleId)
    const made = { defaultImgIndex: cover, createdAt: now - 20 * DAY, updatedAt: now - DAY }
    database.insert('postLists', { id, userRoleId: owner, ...words, topics: JSON.stringify(topics), ...made })
    for (const [place, userRoleId] of others.entries()) {
      // The place adds a millisecond each, so co-authors sorted by time keep the order written
      // above.
      const joined = { status: Invited.ACCEPTED, createdAt: now - 19 * DAY + place }
      database.insert('coAuthors', {
        id: recordId(`author ${id} ${userRoleId}`),
        postListId: id,
        userRoleId,
        ...joined,
      })
    }
  }
}
