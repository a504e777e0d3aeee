/*
 * Answers the app's questions about played roles, the rows of `userRoles`, and carries out
 * pinning, hiding and taking on. The list queries hand `selectUserRoles` a where clause and turn
 * what it finds into ids, records or worn items. Pinning and hiding change the role that the call
 * itself carries. Hiding sets a flag and keeps the row, so each query states for itself whether
 * hidden roles count.
 */
import { userRoleRows } from '@/api/operations/user-roles'
import { DeletionStatus } from '@/base/enums'
import { pageOf, text, texts, whole } from '../arguments'
import { followState } from '../follows'
import { answer, Refusal } from '../handler'
import { countRoles, ROLE_LIMIT, takeOn } from '../taking-on'
import { selectUserRoles, userRole, userRoleRecords, userRoleRow, wornItems } from '../user-roles'

/** The role has been hidden by its player: the app shows that it is gone. */
const HIDDEN = 1009

/**
 * SQLite sorts null below everything, so `desc` puts unpinned roles last and the latest pin first.
 */
const PINNED_FIRST = 'order by pinnedAt desc, playedAt desc, userRoles.createdAt desc'

/** Percent: more for common tags and a common planet, and always the same for two roles. */
function matchDegree(one: { id: string; tags: string; planetId: string }, other: typeof one) {
  const tags = new Set(one.tags.split(',').filter(Boolean))
  const common = other.tags.split(',').filter(tag => tags.has(tag)).length
  // The smaller id goes first, so both directions hash the same text: 'a' and 'b' give 314, then
  // 859, and 859 % 20 adds 19.
  const chance = [...(one.id < other.id ? one.id + other.id : other.id + one.id)].reduce(
    (sum, character) => (sum * 31 + character.charCodeAt(0)) % 997,
    7,
  )
  // Stays between 60 and 99: 60 + 19, two common tags (12) and a common planet (8) make 99, and a
  // third tag changes nothing.
  return Math.min(99, 60 + (chance % 20) + common * 6 + (one.planetId === other.planetId ? 8 : 0))
}

export const userRoles = answer(userRoleRows, {
  // Sets no condition on `isHide`, unlike the lists below.
  queryUserRoleIds: (_, { database, account }) =>
    selectUserRoles(database, `where userId = ? ${PINNED_FIRST}`, account.id).map(({ id }) => id),

  queryUserRoleList: (_, { database, account }) => ({
    dataList: userRoleRecords(
      database,
      selectUserRoles(database, `where userId = ? and not isHide ${PINNED_FIRST}`, account.id),
    ),
  }),

  queryUserRoleListV2(args, { database, account }) {
    // `getMyRoleList` asks here too: it wants the roles of a planet first, then those played last.
    const { planetId, isLastUserSort } = args as Record<string, unknown>
    // Both variants of the last line take exactly one parameter, so the same three values fit
    // either; `? is not null` merely uses up the planet. A blank second value lets all of the
    // user's roles through, and type 3 narrows them to one.
    const rows = selectUserRoles(
      database,
      `where userId = ? and not isHide and ? in ('', userRoles.id)
       ${whole(isLastUserSort) ? 'order by planetId = ? desc, playedAt desc' : `and ? is not null ${PINNED_FIRST}`}`,
      account.id,
      whole(args.type) === 3 ? text(args.myUserRoleId) : '',
      text(planetId),
    )
    // Cut to the page first, so that records are built for its rows alone.
    const page = pageOf(rows, args)
    return { ...page, dataList: userRoleRecords(database, page.dataList) }
  },

  setMyRoleTop({ type }, { database, roleId }) {
    const unpin = whole(type) === 1
    // The time of pinning is also the sort key, so pinning again moves a role to the front.
    database.run('update userRoles set pinnedAt = ? where id = ?', unpin ? null : Date.now(), roleId)
  },

  selectRole(args, { database, account }) {
    const { roleId, historyHeadId, roleHeadEntrepotId } = args as Record<string, unknown>
    return takeOn(database, account, text(roleId), {
      libraryId: text(roleHeadEntrepotId),
      formerId: text(historyHeadId),
    })
  },

  queryUserRoleDetail(args, { database, caller }) {
    const role = userRole(database, text(args.id))
    if (!role) throw new Refusal('该角色不存在')
    // Owners still see their hidden roles; without a caller the ids can't match, so the role is
    // refused.
    if (role.isHide && role.userId !== caller?.id) throw new Refusal('该角色已被隐藏', HIDDEN, role)
    const viewer = text((args as Record<string, unknown>).myUserRoleId)
    return { ...role, ...followState(database, viewer, role.id) }
  },

  hideMyRole(_, { database, account, roleId }) {
    if (roleId === account.currentRoleId) throw new Refusal('当前角色不能删除')
    database.run('update userRoles set isHide = 1, pinnedAt = null where id = ?', roleId)
  },

  queryUserRoleInfo({ userRoleId }, { database, roleId }) {
    const role = userRoleRow(database, text(userRoleId))
    if (!role) throw new Refusal('该角色不存在')
    const work = database.one<{ planetName: string; ipName: string }>(
      `select planets.name as planetName, categories.name as ipName from roles
       join planets on planets.id = planetId join categories on categories.id = categoryId where roles.id = ?`,
      role.roleId,
    )!
    return {
      ...work,
      labelNames: role.tags.split(',').filter(Boolean),
      matchDegree: matchDegree(userRoleRow(database, roleId)!, role),
    }
  },

  getUserUsingItemList({ userRoleIds }, { database }) {
    // The ids travel as one JSON parameter, so their number doesn't change the SQL, and an id
    // without a role gets no entry.
    const rows = selectUserRoles(
      database,
      'where userRoles.id in (select value from json_each(?))',
      JSON.stringify(texts(userRoleIds)),
    )
    const worn = wornItems(
      database,
      rows.map(({ id }) => id),
    )
    return {
      dataList: rows.map(({ id, name, roleHeadIcon, pid }) => ({
        userRoleId: id,
        roleName: name,
        roleHeadIcon,
        pid,
        itemMap: worn.get(id)!,
        themeItemMap: {},
        titleName: '',
        titleImage: '',
        deletionStatus: DeletionStatus.NORMAL,
      })),
    }
  },

  selectCreateRoleLimitInfo: (_, { database, account }) => ({
    limitNum: ROLE_LIMIT,
    hasUsedNum: countRoles(database, account.id),
  }),
})
