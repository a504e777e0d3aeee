/*
 * Offers works and kinds of works to choose from, stores the choice of an account, and turns it
 * into a test that tells whether a role fits. The choice is stored as category ids but compared by
 * name, since a role carries the names of its work and kind.
 */
import type { Hobby, Interest } from '@/api/records/newbie'
import type { Role } from '@/api/records/role'
import { text } from '../arguments'
import type { Database } from '../database'

const HOT = 1
const OTHER = 2
const KIND = 3
const HOTTEST = 3
const MOST_CHOSEN = 5

/**
 * Each value is both the id of the hobby and the file name of its picture.
 */
const pictures = {
  古典: 'red-chamber',
  神话: 'olympus',
  悬疑: 'baker-street',
  童话: 'wonderland',
  冒险: 'journey-to-the-west',
  权谋: 'three-kingdoms',
  志怪: 'strange-tales',
  江湖: 'water-margin',
  治愈: 'cloud-town',
}

/** What somebody likes to play. */
export const hobbies: Hobby[] = Object.entries(pictures).map(([hobby, planet]) => ({
  id: planet,
  hobby,
  bgImg: `/content/planets/${planet}.png`,
}))

/** Works that a new user may like, the most played first, and their kinds. */
export function offeredInterests(database: Database): Interest[] {
  const works = database.all<Interest>(
    `select categories.id as businessId, categories.name as businessName
     from categories join roles on roles.categoryId = categories.id
     where level = 3 and roles.type = 1 and not isNamedMyself
     group by categories.id order by sum(userCount) desc, categories.id`,
  )
  // A kind is offered only if some work below it has a role that can be recommended, so no choice
  // leads nowhere.
  const kinds = database.all<Interest>(
    `select id as businessId, name as businessName from categories as kind where level = 2 and exists (
       select 1 from categories join roles on roles.categoryId = categories.id
       where categories.parentId = kind.id and roles.type = 1 and not isNamedMyself) order by position`,
  )
  // With five works and two kinds the types are 1, 1, 1, 2, 2, 3, 3, and sort runs from 0 to 6
  // across both.
  return [
    ...works.map((work, place) => ({ ...work, type: place < HOTTEST ? HOT : OTHER })),
    ...kinds.map(kind => ({ ...kind, type: KIND })),
  ].map((interest, sort) => ({ ...interest, sort }))
}

export function saveInterests(database: Database, userId: string, chosen: unknown) {
  // The first five entries are taken before empty ids are dropped, so an empty one uses up a place
  // in the choice.
  const ids = Array.isArray(chosen) ? chosen.slice(0, MOST_CHOSEN).map(entry => text(entry?.businessId, 100)) : []
  // The new choice replaces the old one as a whole; an empty list, or something that is no list,
  // just clears it.
  database.transaction(() => {
    database.run('delete from interests where userId = ?', userId)
    for (const [position, businessId] of ids.filter(Boolean).entries()) {
      database.insert('interests', { userId, position, businessId })
    }
  })
}

/** Whether a role comes from a work, or a kind of works, that the account has named. */
export function likedBy(database: Database, userId = '') {
  // The join leaves out stored ids that belong to no category. The names are read once, so the
  // returned function asks nothing more of the database for each role.
  const names = new Set(
    database
      .all<{ name: string }>('select name from interests join categories on id = businessId where userId = ?', userId)
      .map(({ name }) => name),
  )
  return ({ category }: Pick<Role, 'category'>) => names.has(category?.name3 ?? '') || names.has(category?.name2 ?? '')
}
