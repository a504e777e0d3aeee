/*
 * Answers what titles a role has and wears, and lets the acting role change the one it wears.
 * Reading goes by the `userRoleId` asked about, while `bindTitle` writes to the `roleId` of the
 * call. A title's `expiresAt` carries the state through the list: null when the role lacks it,
 * `NEVER` when it stays, otherwise a time in milliseconds.
 */
import { titleRows } from '@/api/operations/titles'
import { ownsRole } from '../accounts/accounts'
import { flag, pageOf, text, whole } from '../arguments'
import { answer, Refusal } from '../handler'
import { NEVER } from '../items/bag'
import { ownTitles, titlesOf } from './titles'
import { wornTitle } from './user-roles'

/**
 * Serves both as the `type` that asks for owned titles only and as the `type` that marks them in
 * the answer.
 */
const OWNED = 1
const FOR_GOOD = 1
const LIMITED = 2

export const titles = answer(titleRows, {
  getTitleDetail({ userRoleId }, { database }) {
    const { titleId, titleName, titleImage } = wornTitle(database, text(userRoleId))
    return {
      currentTitleId: titleId,
      currentTitleName: titleName,
      currentTitleImage: titleImage,
      titleStatus: flag(Boolean(titleId)),
    }
  },

  /** Everybody may look; only its player finds out what is new, once. */
  getTitleList({ userRoleId, type, ...args }, { database, caller }) {
    const id = text(userRoleId)
    const isPlayer = caller !== null && ownsRole(database, caller.id, id)
    const all = titlesOf(database, id)
    const page = pageOf(whole(type) === OWNED ? all.filter(({ expiresAt }) => expiresAt) : all, args)
    // Only titles on this page lose their mark; later pages stay new until they are read. The page
    // was fetched before the update, so this answer still shows `hasNew`.
    if (isPlayer) {
      database.run(
        'update ownedTitles set isNew = 0 where userRoleId = ? and titleId in (select value from json_each(?))',
        id,
        JSON.stringify(page.dataList.filter(({ isNew }) => isNew).map(title => title.id)),
      )
    }
    // A title with 90,500 ms left gets `LIMITED` and a countdown of 91 seconds, since the division
    // is rounded up. One that the role lacks gets neither field.
    return {
      ...page,
      dataList: page.dataList.map(({ expiresAt, isNew, name, imageUrl, ...title }) => ({
        ...title,
        titleName: name,
        titleImage: imageUrl,
        type: expiresAt ? OWNED : 0,
        hasNew: flag(isPlayer && isNew),
        ...(expiresAt === NEVER && { validityType: FOR_GOOD }),
        ...(expiresAt &&
          expiresAt < NEVER && {
            validityType: LIMITED,
            expireCountdown: Math.ceil((expiresAt - Date.now()) / 1000),
          }),
      })),
    }
  },

  bindTitle({ isWear, titleId }, { database, roleId }) {
    // Null takes the title off and skips the ownership check, which a title to be worn must pass
    // while it is unexpired.
    const wanted = flag(isWear) ? text(titleId) : null
    if (wanted !== null && !ownTitles(database, roleId).includes(wanted)) throw new Refusal('该角色还没有这个称号')
    database.run('update userRoles set titleId = ? where id = ?', wanted, roleId)
  },
})
