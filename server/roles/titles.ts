import type { Database } from '../database'

interface TitleRow {
  id: string
  name: string
  imageUrl: string
  quality: number
  description: string
  /** Nothing: the role doesn't have it. */
  expiresAt: number | null
  isNew: 0 | 1 | null
}

/** All that there are: the one that the role wears, then those that it has, the latest first. */
export const titlesOf = (database: Database, userRoleId: string) =>
  database.all<TitleRow>(
    `select titles.*, expiresAt, isNew from titles
     left join ownedTitles on ownedTitles.titleId = titles.id and userRoleId = ?1 and expiresAt > ?2
     left join userRoles on userRoles.id = userRoleId and userRoles.titleId = titles.id
     order by userRoles.id is null, gainedAt desc, quality desc, titles.rowid`,
    userRoleId,
    Date.now(),
  )

export const ownTitles = (database: Database, userRoleId: string) =>
  database
    .all<{ titleId: string }>(
      'select titleId from ownedTitles where userRoleId = ? and expiresAt > ?',
      userRoleId,
      Date.now(),
    )
    .map(({ titleId }) => titleId)

export const hasNewTitle = (database: Database, userRoleId: string) =>
  Boolean(
    database.one('select 1 from ownedTitles where userRoleId = ? and isNew and expiresAt > ?', userRoleId, Date.now()),
  )
