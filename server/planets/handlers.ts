/*
 * Answers the app's questions about planets: one by id, lists by category, keyword or owner, and
 * the choice of a planet for an account. Handlers turn the arguments into text, hand a condition
 * and an order in SQL to `planets`, and cut long lists into pages.
 */
import { planetRows } from '@/api/operations/planets'
import type { Category } from '@/api/records/common'
import type { Planet } from '@/api/records/planet'
import { pageOf, text, whole } from '../arguments'
import type { Database } from '../database'
import { answer, Refusal } from '../handler'
import { OF_CATEGORY, planet, planets, postTypes } from './planets'
import { userRoleRow } from '../roles/user-roles'

/**
 * An unknown id becomes a refusal here, so callers can count on a planet.
 */
function planetOr(database: Database, id: unknown): Planet {
  const found = planet(database, text(id))
  if (!found) throw new Refusal('该星球不存在')
  return found
}

export const planetHandlers = answer(planetRows, {
  /** The planet that the current role comes from. */
  queryNewPlanet: (_, { database, caller }) =>
    planet(database, userRoleRow(database, caller?.currentRoleId ?? '')?.planetId ?? null)!,

  queryPlantDetail: ({ id }, { database }) => planetOr(database, id),
  queryPlantDetailGuide: ({ planetId }, { database }) => planetOr(database, planetId),
  // An empty parent id passes the `in` test for every row and gives the whole level; another one
  // gives its children alone.
  queryPlantCategoryList: ({ level, parentId }, { database }) => ({
    dataList: database.all<Category>(
      "select id, name from categories where level = ? and ? in ('', parentId) order by position",
      whole(level, 1),
      text(parentId),
    ),
  }),
  queryPostTypeAll: () => ({ dataList: postTypes }),

  /** Those of a role come first, the others by heat. */
  queryPlantList({ roleId, categoryId1, categoryId2, keywords, ...args }, { database }) {
    const category = text(categoryId2) || text(categoryId1)
    // Values are bound by position: `category` goes in twice, for the test on empty and for the
    // mark inside `OF_CATEGORY`. An empty keyword is found in every text. If the role has no
    // planet, no row is put first and heat alone decides.
    const found = planets(
      database,
      `where instr(name || descr, ?) and (? = '' or ${OF_CATEGORY})
       order by id = (select planetId from roles where id = ?) desc, heat desc`,
      text(keywords),
      category,
      category,
      text(roleId),
    )
    return pageOf(found, args)
  },

  queryAllPlantList({ roleCategoryId }, { database }) {
    const category = text(roleCategoryId)
    return { dataList: planets(database, `where (? = '' or ${OF_CATEGORY}) order by position`, category, category) }
  },

  /** Where the account's roles live, and the planet that it has chosen. */
  queryUserPlantList: (args, { database, caller }) =>
    pageOf(
      planets(
        database,
        `where id = ?1 or id in (
           select planetId from roles join userRoles on roleId = roles.id where userId = ?2 and not isHide)
         order by id = ?1 desc, position`,
        caller?.planetId,
        caller?.id,
      ),
      args,
    ),

  // The planet is looked up before the update, so an unknown id is refused and the account keeps
  // its earlier choice.
  selectPlant({ planetId }, { database, account }) {
    const chosen = planetOr(database, planetId)
    database.run('update accounts set planetId = ? where id = ?', chosen.id, account.id)
    return chosen
  },
})
